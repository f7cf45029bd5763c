import { formPage } from '@/machines/forms/FormPage';
import { codesForm } from './codes';
import { optionForm } from './optionForm';
import { optionOrderForm } from './optionOrder';
import { variantForm, variantFormOfOptions, type VariantPageParams } from './variantForm';

/** Options first, then the variants that they make. */
export const ProductOptionEdit = formPage(optionForm);
const Variant = formPage(variantForm);
const VariantOfOptions = formPage(variantFormOfOptions);
export const ProductVariantEdit = (props: VariantPageParams) =>
  props.onBack ? <VariantOfOptions {...props} /> : <Variant {...props} />;
export const SortList = formPage(optionOrderForm);
export const MultiBarCode = formPage(codesForm);
