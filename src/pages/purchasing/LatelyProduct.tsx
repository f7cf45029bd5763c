import { GoodsList } from '@/components/documents/goods/GoodsList';
import { type Inner, useLineEditor } from '@/components/documents/page/WithDocument';
import { useUser } from '@/core/rights/user';
import type { PurchaseLine, PurchaseOrder } from './api';
import { getPurchaseProductList } from './lines';

/** What the store bought of this supplier lately. */
export function LatelyProduct({ kind, open }: Inner<PurchaseOrder, PurchaseLine>) {
  const user = useUser();
  const openLine = useLineEditor({ kind, open });
  return (
    <GoodsList
      kind={kind}
      open={open}
      query="recent"
      load={(page) => getPurchaseProductList({ ...page, recent_purchase: true }, open.get().values, user)}
      onOpen={openLine}
    />
  );
}
