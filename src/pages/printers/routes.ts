// The printers that this phone prints on.
const screens = () => import('./screens');
export const printerRoutes = {
  hardwareSetting: () => screens().then((all) => all.HardwareSetting),
  hardwareList: () => screens().then((all) => all.HardwareList),
  addAndEditPrinter: () => screens().then((all) => all.AddAndEditPrinter),
} as const;
export type PrinterRoutes = typeof printerRoutes;
