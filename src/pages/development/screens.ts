export { HousePage } from './HousePage';
export { KitPage } from './KitPage';
export { WidgetsPage } from './WidgetsPage';
