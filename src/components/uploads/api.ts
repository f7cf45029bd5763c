import { api, formOf, type Upload } from '@/core/server/http';
import { serverChainPath, serverChainStockPath, serverCorePath } from '@/core/server/paths';

export interface StoredFile {
  id: string;
  name: string;
  profile_file_library: { size: number; src: string };
}
/** Files of stock documents; the answer keeps their order. */
export const uploadAttachmentImages = api.post<{ files: readonly Upload[] }, StoredFile[]>(
  `${serverChainPath}/order_attachments.json`,
  { body: formOf },
);
/** Pictures of sales orders and of goods attributes. */
export const uploadOrderImages = api.post<{ files: readonly Upload[] }, { src: string; size: number }[]>(
  `${serverCorePath}/orders/upload_images.json`,
  { body: formOf },
);
/** One picture of a supplier. */
export const uploadSupplierImage = api.post<{ file: Upload }, { id: string }>(
  `${serverChainStockPath}/suppliers/images.json`,
  { body: formOf },
);
