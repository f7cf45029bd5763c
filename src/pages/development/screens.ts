export { KitPage } from './KitPage';
export { WidgetsPage } from './WidgetsPage';
