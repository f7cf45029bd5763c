import { getScopeType } from '@/core/rights/permission';
import { store } from '@/core/store';
import type { TextKey } from '@/core/texts';
import { getStaffList, type StaffRecord } from './api';
import { pickSeveral } from './choicePage';
import { fitsCall } from './tooManyChosen';

/** Whose staff: a store's; absent: that of the user's own store or region. */
export interface StaffOf {
  location_id?: string;
}
/** Choosing people who work at the tills. */
export const pickTillStaff = <C extends { id: string }>(
  title: TextKey,
  hint: TextKey,
  give: (staff: StaffRecord) => C,
) =>
  pickSeveral<StaffRecord, C, StaffOf>({
    title,
    searchPlaceholder: hint,
    searchedBy: 'client',
    load: ({ location_id, offset, limit }) => {
      const { user, location } = store.getState();
      const zone = location_id || getScopeType() === 'BRANCH' ? undefined : user.branch?.location_zone_id;
      return getStaffList({
        staff_role_id_list: '',
        limit,
        offset,
        sort_order: 'ALPHA_ASC',
        location_zone_id: zone,
        apply_location_id_list: zone ? '' : (location_id ?? location.id),
      });
    },
    text: ({ full_name }) => full_name,
    toChoice: give,
    id: ({ id }) => id,
    validate: fitsCall,
  });
