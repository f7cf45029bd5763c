// The rights of an account in a line.
import type { Staff, StaffPair } from '@/core/api/staff';
import { joinNames, t } from '@/core/texts';
import { isLimited } from './rights';

const placesIn = ({ staff_pair_location_zone_list: zones, staff_pair_location_list: stores }: StaffPair) => [
  ...(zones ?? []).map(({ location_zone_name }) => location_zone_name),
  ...(stores ?? []).map(({ location_name }) => location_name),
];
const rolesIn = ({ staff_pair_role_list: roles }: StaffPair) => (roles ?? []).map(({ role_name }) => role_name);

/** "2 个区域、10 家门店" */
export const countText = (regions = 0, stores = 0): string =>
  joinNames([regions ? t('x_regions', { x: regions }) : [], stores ? t('x_stores', { x: stores }) : []].flat());
export function pairText(pair: StaffPair): string {
  const places = joinNames(placesIn(pair)) || pair.organization_type_name || '';
  const { staff_pair_data_location_zone_list: zones, staff_pair_data_location_list: stores } = pair;
  const range = isLimited(pair) && countText(zones?.length, stores?.length);
  return t('colon', { label: joinNames(rolesIn(pair)) }) + (range ? t('rights_in_part', { places, range }) : places);
}
/** The roles of an account, and where they hold, in short for the list. */
export function rightsText({ staff_pair_list: pairs }: Staff): { roles: string; places: string } {
  const [roles, places] = [rolesIn, placesIn].map((namesIn) => (pairs ?? []).flatMap(namesIn));
  const [role = '', ...moreRoles] = roles ?? [];
  const [place = '', ...morePlaces] = places ?? [];
  return {
    roles: moreRoles.length ? t('n_roles') : role,
    places: !role ? '' : morePlaces.length ? t('n_locations') : place,
  };
}
