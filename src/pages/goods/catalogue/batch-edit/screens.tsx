import { batchValuesPage } from './batchForm';
import { type BatchParams, kitPages, productPages } from './batchPages';
import { FieldChoice } from './FieldChoice';
import { ProductChoice } from './ProductChoice';

type Choice = BatchParams & { listFilter?: string };
export const BatchOperation = () => <FieldChoice pages={productPages} />;
export const BatchProductList = (props: Choice) => <ProductChoice pages={productPages} {...props} />;
export const ProductBatchOperationDetail = batchValuesPage(productPages);
export const KitBatchOperation = () => <FieldChoice pages={kitPages} />;
export const KitBatchProductList = (props: Choice) => <ProductChoice pages={kitPages} {...props} />;
export const KitBatchOperationDetail = batchValuesPage(kitPages);
