import type { CatalogProductVariant, ProductOption } from '../product';
import { soon } from '@/components/soon';
import type { VariantsForm } from '../variants';

interface Variants extends VariantsForm {
  /** A saved product: what its options may lose is limited. */
  isEdit?: boolean;
  location_id?: string;
  /** What the variants came to; also after the last of them has gone. */
  onChange: (form: VariantsForm) => void;
}
/** Options first, then the variants that they make. */
export const ProductOptionEdit = soon<Variants & { only: CatalogProductVariant }>();
export const ProductVariantEdit = soon<Variants>();
export const SortList = soon<{
  list: readonly ProductOption[];
  variantList: readonly CatalogProductVariant[];
  onChangeData: (sorted: VariantsForm) => void;
}>();
export const MultiBarCode = soon<{
  data?: readonly string[];
  /** Further variants: none of their codes may be taken. */
  multVarient?: readonly CatalogProductVariant[];
  onConfirm: (codes: string[]) => void;
}>();
