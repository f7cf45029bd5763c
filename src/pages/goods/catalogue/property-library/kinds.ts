// Methods and add-ons are alike but for their words, their rights and their pages.
import type { Right } from '@/core/rights/user';
import type { TextKey } from '@/core/texts';
import type { PropertyType } from '../properties';

export interface LibraryKind {
  type: PropertyType;
  /** What the menu calls its list. */
  listTitle: TextKey;
  title: TextKey;
  formRoute: 'methodDetail' | 'feedDetail';
  deleteRight: Right;
  createTitle: TextKey;
  editTitle: TextKey;
  nameLabel: TextKey;
  searchPlaceholder: TextKey;
  deleteQuestion: TextKey;
}
export const METHODS: LibraryKind = {
  type: 'METHOD',
  listTitle: '做法管理',
  title: 'methods',
  formRoute: 'methodDetail',
  deleteRight: 'productOptionMethodDeleteEnable',
  createTitle: 'new_method',
  editTitle: 'edit_method',
  nameLabel: 'method_name',
  searchPlaceholder: 'search_methods',
  deleteQuestion: 'delete_methods_question',
};
export const ADD_ONS: LibraryKind = {
  type: 'FEED',
  listTitle: '加料管理',
  title: 'add_ons',
  formRoute: 'feedDetail',
  deleteRight: 'productOptionAddDeleteEnable',
  createTitle: 'new_add_on',
  editTitle: 'edit_add_on',
  nameLabel: 'add_on_name',
  searchPlaceholder: 'search_add_ons',
  deleteQuestion: 'delete_add_ons_question',
};
