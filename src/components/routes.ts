/** Screens that many features open. */
export const componentRoutes = {
  scan: () => import('./scan/Scan').then((all) => all.Scan),
  addInternalApplyOrderAttachment: () => import('./uploads/Attachment').then((all) => all.Attachment),
  photoChooseEdit: () => import('./uploads/PhotoChooseEdit').then((all) => all.PhotoChooseEdit),
  attachment: () => import('./uploads/Attachment').then((all) => all.PlainAttachment),
} as const;
export type ComponentRoutes = typeof componentRoutes;
