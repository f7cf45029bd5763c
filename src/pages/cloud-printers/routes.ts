// Printers that the server drives.
const screens = () => import('./screens');
export const cloudPrinterRoutes = {
  cloundPrinterList: () => screens().then((all) => all.CloundPrinterList),
  addHardware: () => screens().then((all) => all.AddHardware),
  addandEditCloundPrinter: () => screens().then((all) => all.AddandEditCloundPrinter),
  choosePrintRule: () => screens().then((all) => all.ChoosePrintRule),
  choosePrintWidth: () => screens().then((all) => all.ChoosePrintWidth),
} as const;
export type CloudPrinterRoutes = typeof cloudPrinterRoutes;
