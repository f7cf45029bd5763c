export { IconsPage } from './IconsPage';
export { HousePage, OutcomePage } from './HousePage';
export { KitPage } from './KitPage';
export { PickersPage } from './PickersPage';
export { ReportsPage } from './ReportsPage';
export { RowsPage } from './RowsPage';
export { SpeedPage } from './SpeedPage';
export { WidgetsPage } from './WidgetsPage';
