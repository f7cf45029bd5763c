import { FieldChoice } from './FieldChoice';
import { type Choosing, kits, products } from './flow';
import { ProductChoice } from './ProductChoice';
import { batchValues } from './values';

type Choice = Choosing & { wish?: string };
export const BatchOperation = () => <FieldChoice flow={products} />;
export const BatchProductList = (props: Choice) => <ProductChoice flow={products} {...props} />;
export const ProductBatchOperationDetail = batchValues(products);
export const KitBatchOperation = () => <FieldChoice flow={kits} />;
export const KitBatchProductList = (props: Choice) => <ProductChoice flow={kits} {...props} />;
export const KitBatchOperationDetail = batchValues(kits);
