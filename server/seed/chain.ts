// The chain that the stand-in server plays: its places, people, suppliers and goods. Only data: every world starts from
// a copy of it.
import type { ChainLocation } from '../../src/core/api/locations';

const location = (id: string, name: string, type: string, overrides: Partial<ChainLocation> = {}): ChainLocation => ({
  id,
  name,
  code: id.toUpperCase(),
  type,
  headquarters: false,
  distribution_center_is: false,
  distribution_center_id: 'd1',
  close_is: false,
  ...overrides,
});
export const locations: readonly ChainLocation[] = [
  location('h1', '鲜禾里总部', 'HEADQUARTER', { headquarters: true }),
  location('d1', '鲜禾里·余杭配送中心', 'DIRECT_STORE', { distribution_center_is: true }),
  location('s1', '鲜禾里·文三路旗舰店', 'DIRECT_STORE'),
  location('s2', '鲜禾里·西溪湿地北门社区生活店', 'DIRECT_STORE'),
  location('s3', '鲜禾里·滨江星光大道店', 'FRANCHISE_STORE'),
  location('s4', '鲜禾里·城站店', 'DIRECT_STORE', { close_is: true }),
];

export interface SeedWarehouse {
  location_id: string;
  storehouse_num: number;
  storehouse_name: string;
  default_storehouse: boolean;
}
export const warehouses: readonly SeedWarehouse[] = locations.flatMap(({ id, name }, at) => {
  const short = name.replace('鲜禾里·', '');
  return ['常温仓', '冷藏仓'].map((kind, n) => ({
    location_id: id,
    storehouse_num: (at + 1) * 10 + n,
    storehouse_name: short + kind,
    default_storehouse: n === 0,
  }));
});

export const suppliers = [
  ['浙江绿源农产品供应链管理有限公司杭州分公司', '周建平', '13700137001'],
  ['杭州禾田乳品经营部', '何倩', '13700137002'],
  ['舟山东海水产有限公司', '', '05802023688'],
  ['嘉兴良友粮油贸易有限公司', '', ''],
  ['杭州清泉饮料配送中心', '方国庆', '13700137005'],
].map(([name = '', contact = '', phone = ''], at) => ({
  id: `p${at + 1}`,
  name,
  code: `G00${at + 1}`,
  contact,
  phone,
}));

/** Why stock is adjusted; the flag: whether stock is added. */
export const reasons = [
  { id: 'r1', reason: '盘盈入库', inout_is: true },
  { id: 'r2', reason: '试吃领用', inout_is: false },
  { id: 'r3', reason: '过期报废', inout_is: false },
];
