export { CustomData } from './figures/CustomData';
export { HomeBranchs } from './HomeStores';
export { Main } from './MainTabs';
export { ReportsTab } from './menu/MenuTab';
export { EditApplications, EditCommonForms } from './menu/ShortcutEditor';
