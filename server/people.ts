// Who can sign in to the stand-in server, to which merchants, where they may work and what they may do there.
import type { Location } from '../src/core/api/locations';
import type { Merchant } from '../src/pages/sign-in/api';
import { permissionFlags } from '../src/core/permissionFlags';
import { locations } from './seed';

export interface Person {
  /** The phone number that one signs in with. */
  username: string;
  password: string;
  full_name: string;
  staff_id: string;
  /** Ids of merchants, regions and stores. */
  merchants: readonly string[];
  places: readonly string[];
  rights: readonly string[];
  using_mfa?: boolean;
}

const all = Object.values(permissionFlags).map(([code, operation]) => `${code}@${operation}`);
/** Looks at documents and the stock, and writes purchase orders without auditing them. */
const few = all.filter((right) =>
  /^PERMISSION_(CHAIN_(PURCHASE_ORDER|RECEIVE_ORDER|CHECK_ORDER)@(QUERY|EDIT)|ORDER@QUERY|PRODUCT_LOCATION@QUERY)$/.test(
    right,
  ),
);

export const regions: readonly Location[] = [
  { id: 'z0', name: '鲜禾里总部', parent_id: null, location_zone_id: 'z0', merchant_id: '1001' },
  { id: 'z1', name: '杭州城西片区', parent_id: 'z0', location_zone_id: 'z1', merchant_id: '1001' },
  { id: 'z9', name: '筹备片区', parent_id: 'z0', location_zone_id: 'z9', merchant_id: '1001' },
];
const zoneOf = (id: string) => (id === 'h1' || id === 'd1' ? 'z0' : 'z1');
export const stores: readonly (Location & { active: boolean })[] = locations
  .filter(({ headquarters }) => !headquarters)
  .map(({ id, name, code, type, close_is }) => ({
    id,
    name,
    code,
    location_type: type,
    province: '浙江省',
    city: id === 's3' ? '宁波市' : '杭州市',
    location_tag_list: id === 's2' ? [{ name: '社区店' }] : [],
    close_is,
    active: !close_is,
    location_zone_id: zoneOf(id),
    merchant_id: '1001',
  }));
/** The only store of the second merchant: nobody has to choose it. */
export const teaHouse: Location = {
  id: 's1',
  name: '山海茶铺·湖滨店',
  active: true,
  close_is: false,
  location_zone_id: 'z1',
  merchant_id: '1002',
};

const merchant = (id: string, merchant_id: string, merchant_name: string, more: Partial<Merchant> = {}): Merchant => ({
  id,
  merchant_id,
  merchant_name,
  code: `T${merchant_id}`,
  stop_is: false,
  created_at: '2024-03-18 10:00:00',
  ...more,
});
export const merchants: readonly Merchant[] = [
  merchant('m1', '1001', '鲜禾里生活超市'),
  merchant('m2', '1002', '山海茶铺'),
  merchant('m3', '1003', '青禾便利', { stop_is: true }),
  merchant('m4', '1004', '新店筹备中'),
];

const person = (at: number, full_name: string, more: Pick<Person, 'places'> & Partial<Person>): Person => ({
  username: `1380000000${at}`,
  password: 'xianheli8',
  full_name,
  staff_id: `u${at}`,
  merchants: ['m1'],
  rights: all,
  ...more,
});
export const people: readonly Person[] = [
  person(1, '沈佳宁', { places: ['z0', 'z1', 'z9', 'd1', 's1', 's2', 's3', 's4'] }), // headquarters
  person(2, '欧阳明远', { places: ['z1', 's1', 's2', 's3'], merchants: ['m1', 'm2', 'm3', 'm4'] }), // a region
  person(3, '林小满', { places: ['s1', 's2'] }), // a store's manager
  person(4, '陈国栋', { places: ['d1', 's3'] }), // the distribution centre
  person(5, '周可欣', { places: ['s1', 's2'], rights: few }), // store staff
  person(6, '许安然', { places: ['s1', 's2'], using_mfa: true }), // signs in with a second step
];
