export { CustomData } from './figures/CustomData';
export { HomeBranchs } from './HomeBranchs';
export { Main } from './Main';
export { ReportsTab } from './menu/MenuTab';
export { EditApplications, EditCommonForms } from './menu/ShortcutEditor';
