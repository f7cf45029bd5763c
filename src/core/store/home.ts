import { field } from './fields';

/** The stores that the home page's figures cover; empty: no choice. */
export interface HomeBranchs {
  branchs?: readonly { id: string; name: string }[];
  type?: string;
}
export const [homeBranchs, changeHomeBranchs] = field<HomeBranchs>('CHNAGE_HOME_BRANCHS', {}, { row: 'homeBranchs' });
export const [newPromotionCalRule, checkUseNewPromotionCalRule] = field('CHECK_USE_NEW_PROMOTION_CAL_RULE', false, {
  row: 'newPromotionCalRule',
  restore: false,
});
export const [managementStyle, changeHomeManagementStyle] = field('CHECK_HOME_MANAGEMENT_STYLE', false, {
  row: 'management_style',
  restore: false,
});
export const home = { homeBranchs, newPromotionCalRule, management_style: managementStyle };
