import { reasonOf } from '@/components/calls';
import type { StaffLocations } from '@/core/api/locations';
import { systemLog } from '@/core/logging/systemLog';
import { resetTo } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { windowServer } from '@/core/server/header';
import { cutSession, perSession, watchSession } from '@/core/server/session';
import { OTHER_PLACE, store } from '@/core/store';
import { changeChainLocation, changeDatabaseInfo, type ChainPosition } from '@/core/store/chain';
import { clearAllDraftInfo } from '@/core/store/drafts';
import { changeHomeBranchs } from '@/core/store/home';
import { runInTurn } from '@/core/store/persistence';
import { login, type SignedInUser } from '@/core/store/user';
import { t } from '@/core/texts';
import { readReminders, sync, type UpdateCheckResult } from '@/pages/start/settings';
import { postToTabs } from '@/platform/browserTabs';
import type { Merchant } from './api';
import { findWorkingStore, readChainLocation } from './places';
import { applyRights, readRights, type Rights } from './rights';
import { kindOf, type SignInPlace } from './rules';
import { readStaff, type StaffRequest } from './staff';

export interface PlaceChoice {
  place: SignInPlace;
  merchant: Merchant;
  /** All places in which the account may work there. */
  locations: StaffLocations;
  staffRequest: StaffRequest;
  /** False: it is the only place, so nobody was asked. */
  isTapped: boolean;
  /** Whether the user has turned back meanwhile. */
  isLeft?: () => boolean;
}
let hasChosen = false;
perSession(() => void (hasChosen = false));
/** Whether a place was chosen here in this session: then only the browser's back button leads to the choice again. */
export const hasPicked = (): boolean => hasChosen;

/** While a place is being entered, all calls go to its merchant. Whoever turns back goes on with the former one. */
export function backToOwnMerchant(): void {
  windowServer.clientConfig.header.merchantId = store.getState().user.merchant?.merchant_id ?? '';
}
/**
 * Works in a place from now on, and gives the update that is waiting. Undefined: that can't be, and the user knows why.
 * Then nothing is stored, and the former place stays as it was.
 */
export async function pickPlace(choice: PlaceChoice): Promise<UpdateCheckResult | undefined> {
  const { place, merchant, isTapped } = choice;
  const isSessionOver = watchSession();
  windowServer.clientConfig.header.merchantId = merchant.merchant_id || '';
  const result = await readPlace(choice);
  if (isSessionOver() || choice.isLeft?.()) return undefined; // signed out or turned back meanwhile
  if (result.is === 'refused') {
    backToOwnMerchant();
    Toast.fail(result.why, 1.5);
    return undefined;
  }
  const { user, chainLocation, update } = result.data;
  enterPlace(place, result.data);
  // After the place has been stored, so that the other tabs find it, and the next start, too, if the app is closed now.
  // Whoever enters the same place again begins no new session, so the other tabs can go on.
  await runInTurn(async () => isSessionOver() && postToTabs(OTHER_PLACE));
  if (!store.getState().user.access_token) return undefined; // a sign-out was still under way
  readReminders();
  hasChosen = true;
  if (isTapped) logVisit(place, user, chainLocation);
  return update;
}
/** Opens the main pages, or first the update that is waiting. */
export function openMainPages({ updated, bundle }: UpdateCheckResult): void {
  if (updated === 1 && bundle) resetTo('update', { bundle });
  else resetTo(updated === 2 ? 'updateBinary' : 'main');
}

interface PlaceData {
  user: SignedInUser;
  rights: Rights;
  chainLocation?: ChainPosition;
  update: UpdateCheckResult;
  staff: SignedInUser['staff'];
}
/** Reads everything that a place needs. "refused": nobody can work there, or the rights can't be read. */
async function readPlace({
  place,
  merchant,
  locations,
  staffRequest,
  isTapped,
}: PlaceChoice): Promise<{ is: 'ready'; data: PlaceData } | { is: 'refused'; why: string }> {
  const updateCheck = sync();
  const storeResult = await findWorkingStore(place);
  if (storeResult.is === 'unanswered') return { is: 'refused', why: reasonOf(storeResult.refusal) };
  const { stock, location_id, location_name } = storeResult.workingStore;
  if (isTapped && !location_id) return { is: 'refused', why: t('this_region_without_location_alert') };
  const user: SignedInUser = {
    ...store.getState().user,
    merchant,
    branch: {
      ...place,
      parent_id: place.parent_id ?? undefined,
      first_location: undefined,
    },
    location_id,
    location_name,
    chain_stock_location_id: stock.id,
    chain_stock_location_name: stock.name,
    merchant_chain_enable: locations.merchant_chain_enable,
    isSelectBranchEntry: isTapped,
    staff_name: locations.staff_name,
  };
  const [rights, chainLocation, update, staff] = await Promise.all([
    readRights(user),
    readChainLocation(kindOf(place) === 'region', stock.id),
    updateCheck,
    readStaff(staffRequest),
  ]);
  if (rights.isFail()) return { is: 'refused', why: t('rights_unknown', { why: reasonOf(rights.fail()) }) };
  return { is: 'ready', data: { user, rights: rights.success().data, chainLocation, update, staff } };
}
/** The app works there from now on. What belongs to the former place goes. */
function enterPlace(place: SignInPlace, { user, rights, chainLocation, staff }: PlaceData): void {
  const { merchant, branch, access_token, refresh_token, staff: formerStaff } = store.getState().user; // current tokens
  // Each merchant has its own staff.
  const isSameMerchant = merchant?.merchant_id === user.merchant?.merchant_id;
  const currentStaff = staff ?? (isSameMerchant ? formerStaff : undefined);
  if (!isSameMerchant || place.id !== branch?.id) cutSession();
  store.dispatch(login({ ...user, access_token, refresh_token, staff: currentStaff }));
  applyRights(user, rights);
  store.dispatch(changeHomeBranchs({}));
  if (chainLocation) store.dispatch(changeChainLocation(chainLocation));
  else Toast.fail(t('partial_data_inital_fail'), 1);
  const isElsewhere = place.merchant_id !== merchant?.merchant_id;
  if (isElsewhere) store.dispatch(changeDatabaseInfo({ last_update: '' }));
  // Drafts of the bridge name branches and warehouses of the former place.
  if (isElsewhere || place.id !== branch?.id) store.dispatch(clearAllDraftInfo());
}
function logVisit(place: SignInPlace, user: SignedInUser, chainLocation?: ChainPosition): void {
  const isAboveStore = chainLocation ? chainLocation.isLocationZone || chainLocation.headquarters : false;
  systemLog(
    {
      data: { operate_cmd: t('view'), operate_content: '', operate_func: t('home_page') },
      startOperateConsumeTime: Date.now(),
    },
    { location_id: isAboveStore ? undefined : user.location_id, location_zone_id: place.location_zone_id },
  );
}
