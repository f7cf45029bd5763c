import { formPage } from '@/machines/forms/FormPage';
import { codesForm } from './codes';
import { optionForm } from './optionForm';
import { orderForm } from './order';
import { variantForm, variantFormOfOptions, type Variants } from './variantForm';

/** Options first, then the variants that they make. */
export const ProductOptionEdit = formPage(optionForm);
const Variant = formPage(variantForm);
const VariantOfOptions = formPage(variantFormOfOptions);
export const ProductVariantEdit = (props: Variants) =>
  props.onBack ? <VariantOfOptions {...props} /> : <Variant {...props} />;
export const SortList = formPage(orderForm);
export const MultiBarCode = formPage(codesForm);
