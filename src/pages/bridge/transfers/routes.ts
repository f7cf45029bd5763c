import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const bridgeTransferRoutes = {
  veskoTransferInOrder: () => screens().then((all) => all.TransfersIn),
  'veskoTransferInOrder/orderDetail': () => screens().then((all) => all.In.Page),
  'veskoTransferInOrder/productDetail': () => screens().then((all) => all.In.Line),
  veskoTransferOutOrder: () => screens().then((all) => all.TransfersOut),
  'veskoTransferOutOrder/orderDetail': () => screens().then((all) => all.Out.Page),
  veskoAddTransferInOrder: () => screens().then((all) => all.StartIn),
  'veskoAddTransferInOrder/productSelect': () => screens().then((all) => all.In.Goods),
  'veskoAddTransferInOrder/productSearch': () => screens().then((all) => all.In.Search),
  'veskoAddTransferInOrder/productDetail': () => screens().then((all) => all.In.Line),
  'veskoAddTransferInOrder/orderDetail': () => screens().then((all) => all.In.Page),
  veskoAddTransferOutOrder: () => screens().then((all) => all.StartOut),
  'veskoAddTransferOutOrder/productSelect': () => screens().then((all) => all.Out.Goods),
  'veskoAddTransferOutOrder/productSearch': () => screens().then((all) => all.Out.Search),
  'veskoAddTransferOutOrder/productDetail': () => screens().then((all) => all.Out.Line),
  'veskoAddTransferOutOrder/orderDetail': () => screens().then((all) => all.Out.Page),
} as const;
export type BridgeTransferRoutes = typeof bridgeTransferRoutes;
export const bridgeTransferRights: Partial<Record<keyof BridgeTransferRoutes, PermissionFlag>> = {
  veskoTransferInOrder: 'transferInOrderReadEnable',
  veskoTransferOutOrder: 'transferOutOrderReadEnable',
  veskoAddTransferInOrder: 'transferInOrderEditEnable',
  veskoAddTransferOutOrder: 'transferOutOrderEditEnable',
};
