const screens = () => import('./screens');
const members = () => import('./members');
/** Choice pages of any source. */
export const pickerRoutes = {
  choiceOne: () => screens().then((all) => all.ChoiceOne),
  choiceSeveral: () => screens().then((all) => all.ChoiceSeveral),
  selectLocation: () => members().then((all) => all.LocationSelect),
  selectProductCollection: () => members().then((all) => all.ProductCollectionSelect),
  selectCustomer: () => members().then((all) => all.CustomerSelect),
  selectCustomerLevel: () => members().then((all) => all.CustomerLevelSelect),
  selectCustomerTag: () => members().then((all) => all.CustomerTagSelect),
} as const;
export type PickerRoutes = typeof pickerRoutes;
