// The way back to the requisition that money was short for.
import { draftFileName, drafts } from '@/core/drafts';
import type { AppNavigation } from '@/core/navigation';
import { Modal, Toast } from '@/core/overlay';
import { t } from '@/core/texts';

/** `order`: a saved requisition, "1" for the one that is being written, or "YH…" for one of the supply back-end. */
export async function backToRequisition(order: string, go: Pick<AppNavigation, 'openByName'>): Promise<void> {
  const openRoute = (name: string, parameters?: object) => {
    if (!go.openByName(name, parameters)) Toast.info(t('feature_not_open'));
  };
  if (order.startsWith('YH')) return openRoute('veskoRequestOrder/orderDetail', { orderId: order });
  if (order !== '1') return openRoute('addProductOrderDetail', { id: order });
  if (await drafts.read(draftFileName('TOVI_APP_PRODUCT_ORDER_CACHE'))) return openRoute('addProductOrderDetail');
  Modal.alert(t('tip'), t('no_requisition_draft'), [
    { text: t('confirm'), onPress: () => openRoute('addProductOrder') },
  ]);
}
