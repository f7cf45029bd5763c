import { bringDrafts, draftFileName, drafts } from './drafts';
import { store } from './store';
import { login, nobody } from './store/user';

const KEY = 'TOVI_APP_TRANSFER_OUT_ORDER_CACHE';
test('what somebody has changed in stored documents comes along to the next store, and nothing else', async () => {
  const fileOf = (place: string, id = '', person = 'anna') => {
    const userDetails = { id: person, username: '', full_name: '', phone: '' };
    store.dispatch(login({ ...nobody, userDetails, branch: { id: place, name: '' } }));
    return draftFileName(KEY, id);
  };
  const changedInNorth = { memo: 'north' };
  const changedInBoth = { memo: 'south' };
  drafts.write(fileOf('north', '5'), changedInNorth);
  drafts.write(fileOf('north', '6'), changedInNorth);
  drafts.write(fileOf('south', '6'), changedInBoth);
  drafts.write(fileOf('north'), changedInNorth); // a new document
  drafts.write(fileOf('north', '7', 'ben'), changedInNorth);

  fileOf('south');
  await bringDrafts(KEY);
  const shown = await Promise.all(['5', '6', '7', ''].map((id) => drafts.read(draftFileName(KEY, id))));
  expect(shown).toEqual([changedInNorth, changedInBoth, undefined, undefined]);
  expect(await drafts.read(fileOf('north', '5'))).toBeUndefined(); // it would come back once the document is saved
  expect(await drafts.read(fileOf('north'))).toEqual(changedInNorth);
});
