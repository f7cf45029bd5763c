import { Detail, LineDetail } from '@/components/documents/Detail';
import { DocumentList } from '@/components/documents/DocumentList';
import { EditPage } from '@/components/documents/EditPage';
import { GoodsSearch } from '@/components/documents/GoodsSearch';
import { LineEditor } from '@/components/documents/LineEditor';
import { readyFrom } from '@/components/documents/opening';
import { purchaseOrders as of } from './opened';

interface Document {
  id?: string;
  wish?: string;
}
interface OneLine {
  id?: string;
  variant: string;
}
const ready = readyFrom(of);
export const Orders = ({ wish }: { wish?: string }) => <DocumentList kind={of.kind} ready={ready} wish={wish} />;
export { StartPage } from './StartPage';
export const OrderSearch = (page: { id?: string; autoScan?: boolean }) => <GoodsSearch of={of} {...page} />;
export const OrderLine = (page: OneLine) => <LineEditor of={of} {...page} />;
export const OrderPage = (page: Document) => <EditPage of={of} {...page} />;
export const OrderDetail = (page: Document) => <Detail of={of} {...page} />;
export const OrderLineDetail = (page: OneLine) => <LineDetail of={of} {...page} />;
export { LastPrices } from './LastPrices';
export { ShareOrder } from './ShareOrder';
