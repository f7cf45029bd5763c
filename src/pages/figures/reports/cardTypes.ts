// Kinds of member cards, by which deposits are narrowed.
import { getScopeType } from '@/core/rights/permission';
import { store } from '@/core/store';
import { pickSeveral } from '@/machines/pickers/choicePage';
import { type CardType, getCustomerCards } from './depositsApi';

export interface ChosenCardType {
  id: string;
  full_name: string;
}
export const CardTypes = pickSeveral<CardType, ChosenCardType>({
  title: 'choose_card_types',
  searchPlaceholder: 'search_card_types',
  searchedBy: 'client',
  load: ({ offset, limit }) => {
    const { user } = store.getState();
    return getCustomerCards({
      offset,
      limit,
      ...(getScopeType() === 'BRANCH'
        ? { current_location_id: user.location_id }
        : { current_location_zone_id: user.branch?.location_zone_id }),
    });
  },
  text: ({ title }) => title,
  toChoice: ({ id, title }) => ({ id, full_name: title }),
  id: ({ id }) => id,
});
