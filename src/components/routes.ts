import { routesOf } from '@/core/routes';
/** Screens that many features open. */
export const componentRoutes = routesOf('everybody', {
  scan: () => import('./scan/Scan').then((all) => all.Scan),
  addInternalApplyOrderAttachment: () => import('./uploads/Attachment').then((all) => all.Attachment),
  photoChooseEdit: () => import('./uploads/PhotoChooseEdit').then((all) => all.PhotoChooseEdit),
  attachment: () => import('./uploads/Attachment').then((all) => all.PlainAttachment),
});
export type ComponentRoutes = typeof componentRoutes;

declare module '@/core/routes' {
  interface Routes extends ComponentRoutes {}
}
