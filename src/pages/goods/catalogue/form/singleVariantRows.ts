// A product without options has one variant. Its rows are in the product's own cards.
import type { Repeated, RowKind } from '@/machines/forms/description';
import { type PartAccess, rowIn } from '@/machines/forms/entries';
import { singleVariantWithPrices } from '../editableProduct';
import type { EditableVariant } from '../variants/variantRows';
import type { WrittenProduct } from './writtenProduct';

const slot: PartAccess<WrittenProduct, EditableVariant> = {
  // Once the stock is managed, it stays so, since documents count it. Stores can't change it at all.
  get: (product) => ({
    ...singleVariantWithPrices(product),
    tracks_for_good: Boolean(product.singleVariant.counted || product.context.storeId),
  }),
  put(product, part) {
    const { tracks_for_good: _, pictures: _pictures, ...variant } = part;
    const { location_price_min, location_price_max } = variant;
    return { ...product, location_price_min, location_price_max, singleVariant: variant };
  },
};
export const singleVariantRow = (row: RowKind<EditableVariant>): RowKind<WrittenProduct> =>
  rowIn<WrittenProduct, EditableVariant>(slot, row);
export const singleVariantRows = ({
  count,
  create,
}: Repeated<EditableVariant, RowKind<EditableVariant>>): Repeated<WrittenProduct, RowKind<WrittenProduct>> => ({
  count: (product) => count(product.singleVariant),
  create: (at, product) => singleVariantRow(create(at, product.singleVariant)),
});
