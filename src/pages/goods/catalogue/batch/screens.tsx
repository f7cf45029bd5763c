import { FieldChoice } from './FieldChoice';
import { type Choosing, kits, products } from './flow';
import { ProductChoice } from './ProductChoice';
import { batchValues } from './values';

type Choice = Choosing & { wish?: string };
export const BatchOperation = () => <FieldChoice flow={products} />;
export const BatchProductList = (given: Choice) => <ProductChoice flow={products} {...given} />;
export const ProductBatchOperationDetail = batchValues(products);
export const KitBatchOperation = () => <FieldChoice flow={kits} />;
export const KitBatchProductList = (given: Choice) => <ProductChoice flow={kits} {...given} />;
export const KitBatchOperationDetail = batchValues(kits);
