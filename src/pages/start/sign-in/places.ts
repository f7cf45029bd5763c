// The places in which an account may work, and the store whose stock and orders it works with there.
import {
  branchs,
  getBrachsByLocationZoneId,
  getBranchsChainByLocationZoneId,
  getChainLocationDetail,
  type StaffLocations,
} from '@/core/api/locations';
import { processError } from '@/core/logging/logger';
import { isUnreachable, type CallError, rowsIn, withData } from '@/core/server/http';
import { store } from '@/core/store';
import type { ChainPosition } from '@/core/store/chain';
import { login, type SignedInUser } from '@/core/store/user';
import type { Merchant } from './api';
import { kindOf, type SignInPlace } from './rules';

/** Where the account may work in the merchant. Rejects with the refusal. */
export async function getBranchs(user: SignedInUser, merchant: Merchant, active?: boolean): Promise<StaffLocations> {
  const response = withData(
    await branchs({
      account_id: user.userDetails?.username ?? '',
      merchant_id: merchant.merchant_id,
      active,
      headquarters: false,
      query_chain: true,
    }),
  );
  if (response.isFail()) throw response.fail();
  return response.success().data;
}

const readStores = (location_zone_id = '') =>
  getBrachsByLocationZoneId({ location_zone_id, field_list: 'id,name', active: true });
export interface WorkingStore {
  /** The location whose stock the user sees. */
  stock: { id?: string; name?: string };
  /** Absent: the region has no store. */
  location_id?: string;
  location_name?: string;
}
type WorkingStoreResult = { is: 'found'; workingStore: WorkingStore } | { is: 'unanswered'; refusal: CallError };
/** The store in which the user works. In a region or the headquarters that is the first one. */
export async function findWorkingStore(place: SignInPlace): Promise<WorkingStoreResult> {
  const placeItself = { stock: place, location_id: place.id, location_name: place.name };
  const kind = kindOf(place);
  if (kind === 'store') return { is: 'found', workingStore: placeItself };
  const [headquarters, stores] = await Promise.all([
    kind === 'headquarters' ? getBranchsChainByLocationZoneId() : undefined,
    readStores(place.location_zone_id),
  ]);
  // While the service is in trouble, a region can be entered all the same: its store is looked for again later.
  const isUnanswered = (refusal: CallError) =>
    isUnreachable(refusal) || (kind === 'headquarters' && refusal.serverFailed);
  const refusal = [headquarters?.fail(), stores.fail()].find((one) => one && isUnanswered(one));
  if (refusal) return { is: 'unanswered', refusal };
  const stock = headquarters?.isSuccess() ? (headquarters.success().data ?? {}) : place;
  if (stores.isFail()) return { is: 'found', workingStore: { ...placeItself, stock } };
  const [firstStore] = rowsIn(stores);
  return {
    is: 'found',
    workingStore: {
      stock: kind === 'region' ? (firstStore ?? {}) : stock,
      location_id: firstStore?.id,
      location_name: firstStore?.name,
    },
  };
}
/** Somebody of a region works in its first store, until that one closes or leaves the region. */
export async function updateWorkingStore(): Promise<void> {
  const { branch, location_id } = store.getState().user;
  if (!location_id || !branch?.parent_id) return;
  const stores = rowsIn(await readStores(branch.location_zone_id));
  const [firstStore] = stores;
  if (!firstStore || stores.some(({ id }) => id === location_id)) return;
  store.dispatch(
    login({
      ...store.getState().user,
      location_id: firstStore.id,
      location_name: firstStore.name,
      chain_stock_location_id: firstStore.id,
      chain_stock_location_name: firstStore.name,
    }),
  );
}

const regionInChain = {
  headquarters: false,
  type: 'DIRECT_STORE',
  distribution_center_id: '',
  distribution_center_is: false,
};
/** What the place is in the chain; undefined: that couldn't be read. */
export async function readChainLocation(isLocationZone: boolean, stock = ''): Promise<ChainPosition | undefined> {
  if (isLocationZone) return { ...regionInChain, isLocationZone };
  const response = withData(await getChainLocationDetail({ id: stock }));
  if (response.isFail()) {
    processError(response.fail(), '获取导航进入应用初始化数据失败');
    return undefined;
  }
  const {
    headquarters = false,
    type,
    distribution_center_id = '',
    distribution_center_is = false,
  } = response.success().data;
  return { headquarters, type, distribution_center_id, distribution_center_is, isLocationZone };
}
