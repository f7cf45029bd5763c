// The printers that this phone prints on.
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const printerRoutes = routesOf('everybody', {
  hardwareSetting: () => screens().then((all) => all.HardwareSetting),
  hardwareList: () => screens().then((all) => all.HardwareList),
  addAndEditPrinter: () => screens().then((all) => all.AddAndEditPrinter),
});
export type PrinterRoutes = typeof printerRoutes;

declare module '@/core/routes' {
  interface Routes extends PrinterRoutes {}
}
