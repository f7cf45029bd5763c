// Printers that the server drives.
import { inStore } from '@/core/rights/guards';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const cloudPrinterRoutes = {
  ...routesOf(inStore(), {
    cloundPrinterList: () => screens().then((all) => all.CloundPrinterList),
    addHardware: () => screens().then((all) => all.AddHardware),
    addandEditCloundPrinter: () => screens().then((all) => all.AddandEditCloundPrinter),
  }),
  ...routesOf('opener', {
    choosePrintRule: () => screens().then((all) => all.ChoosePrintRule),
    choosePrintWidth: () => screens().then((all) => all.ChoosePrintWidth),
  }),
};
export type CloudPrinterRoutes = typeof cloudPrinterRoutes;

declare module '@/core/routes' {
  interface Routes extends CloudPrinterRoutes {}
}
