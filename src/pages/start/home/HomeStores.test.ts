import { fakeServer } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { changeHomeBranchs } from '@/core/store/home';
import { login, nobody } from '@/core/store/user';
import { readHomeStores } from './HomeStores';

const place = (id: string) => ({ id, name: id });
const west = { type: 'multi', branchs: [place('a'), place('b')], region: place('west') };
test.each([
  [
    'gets no store of another region that has its id',
    { west: ['a', 'b'], east: ['west'] },
    { branchs: ['a', 'b'], region: 'west' },
  ],
  ['gets another store', { west: ['a', 'b', 'c'], east: ['d'] }, { branchs: ['a', 'b', 'c'], region: 'west' }],
  [
    'has lost all stores to another one',
    { west: [], east: ['a', 'b'], north: ['c'] },
    { branchs: ['a', 'b'], region: 'east' },
  ],
  ['is gone, and its stores lie in several', { east: ['a', 'c'], north: ['b'] }, { branchs: ['a', 'b'] }],
])('the region whose figures are shown %s', async (_, regions, expected) => {
  const branch = { ...place('all'), headquarters: true, location_zone_id: 'all' };
  store.dispatch(login({ ...nobody, access_token: 'a', branch }));
  store.dispatch(changeHomeBranchs(west));
  const zones = Object.entries(regions).map(([id, stores]) => ({
    ...place(id),
    parent_id: 'all',
    deep_level: 2,
    location_list: stores.map(place),
  }));
  fakeServer({ 'location_zones/search_with_location.json': { data: zones } });
  await readHomeStores();
  const { branchs, region } = store.getState().home.homeBranchs;
  expect({ branchs: branchs?.map(({ id }) => id), region: region?.id }).toEqual(expected);
});
