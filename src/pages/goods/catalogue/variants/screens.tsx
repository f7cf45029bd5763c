import { formPage } from '@/machines/forms/FormPage';
import { codesForm } from './codes';
import { optionForm } from './optionForm';
import { orderForm } from './order';
import { variantForm, variantFormOfOptions, type Variants } from './variantForm';

/** Options first, then the variants that they make. */
export const ProductOptionEdit = formPage(optionForm);
const Variant = formPage(variantForm);
const VariantOfOptions = formPage(variantFormOfOptions);
export const ProductVariantEdit = (given: Variants) =>
  given.onBack ? <VariantOfOptions {...given} /> : <Variant {...given} />;
export const SortList = formPage(orderForm);
export const MultiBarCode = formPage(codesForm);
