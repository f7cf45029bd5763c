import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
export const bridgeTransferRoutes = {
  ...routesOf('transferInOrderReadEnable', {
    veskoTransferInOrder: () => screens().then((all) => all.TransfersIn),
    'veskoTransferInOrder/orderDetail': () => screens().then((all) => all.In.Page),
    'veskoTransferInOrder/productDetail': () => screens().then((all) => all.In.Line),
  }),
  ...routesOf(
    ['transferInOrderReadEnable', 'transferInOrderEditEnable'],
    {
      'veskoAddTransferInOrder/productDetail': () => screens().then((all) => all.In.Line),
    },
    'veskoTransferInOrder',
  ),
  ...routesOf('transferInOrderEditEnable', {
    veskoAddTransferInOrder: () => screens().then((all) => all.StartIn),
    'veskoAddTransferInOrder/productSelect': () => screens().then((all) => all.In.Goods),
    'veskoAddTransferInOrder/productSearch': () => screens().then((all) => all.In.Search),
    'veskoAddTransferInOrder/orderDetail': () => screens().then((all) => all.In.Page),
  }),
  ...routesOf('transferOutOrderReadEnable', {
    veskoTransferOutOrder: () => screens().then((all) => all.TransfersOut),
    'veskoTransferOutOrder/orderDetail': () => screens().then((all) => all.Out.Page),
  }),
  ...routesOf(
    ['transferOutOrderReadEnable', 'transferOutOrderEditEnable'],
    {
      'veskoAddTransferOutOrder/productDetail': () => screens().then((all) => all.Out.Line),
    },
    'veskoTransferOutOrder',
  ),
  ...routesOf('transferOutOrderEditEnable', {
    veskoAddTransferOutOrder: () => screens().then((all) => all.StartOut),
    'veskoAddTransferOutOrder/productSelect': () => screens().then((all) => all.Out.Goods),
    'veskoAddTransferOutOrder/productSearch': () => screens().then((all) => all.Out.Search),
    'veskoAddTransferOutOrder/orderDetail': () => screens().then((all) => all.Out.Page),
  }),
};
export type BridgeTransferRoutes = typeof bridgeTransferRoutes;

declare module '@/core/routes' {
  interface Routes extends BridgeTransferRoutes {}
}
