const screens = () => import('./screens');
/** Choice pages of any source. */
export const pickerRoutes = {
  choiceOne: () => screens().then((all) => all.ChoiceOne),
  choiceSeveral: () => screens().then((all) => all.ChoiceSeveral),
} as const;
export type PickerRoutes = typeof pickerRoutes;
