// Methods and add-ons are alike but for their words, their rights and their pages.
import type { Right } from '@/core/rights/user';
import type { TextKey } from '@/core/texts';
import type { PropertyType } from '../properties';

export interface LibraryKind {
  type: PropertyType;
  /** What the menu calls its list. */
  list: TextKey;
  title: TextKey;
  detail: 'methodDetail' | 'feedDetail';
  mayDelete: Right;
  fresh: TextKey;
  edit: TextKey;
  name: TextKey;
  search: TextKey;
  deletion: TextKey;
}
export const METHODS: LibraryKind = {
  type: 'METHOD',
  list: '做法管理',
  title: 'methods',
  detail: 'methodDetail',
  mayDelete: 'productOptionMethodDeleteEnable',
  fresh: 'new_method',
  edit: 'edit_method',
  name: 'method_name',
  search: 'search_methods',
  deletion: 'delete_methods_question',
};
export const ADD_ONS: LibraryKind = {
  type: 'FEED',
  list: '加料管理',
  title: 'add_ons',
  detail: 'feedDetail',
  mayDelete: 'productOptionAddDeleteEnable',
  fresh: 'new_add_on',
  edit: 'edit_add_on',
  name: 'add_on_name',
  search: 'search_add_ons',
  deletion: 'delete_add_ons_question',
};
