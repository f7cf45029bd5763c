import { formPage } from '@/components/forms/FormPage';
import { codesForm } from './codes';
import { optionForm } from './optionForm';
import { orderForm } from './order';
import { variantForm } from './variantForm';

/** Options first, then the variants that they make. */
export const ProductOptionEdit = formPage(optionForm);
export const ProductVariantEdit = formPage(variantForm);
export const SortList = formPage(orderForm);
export const MultiBarCode = formPage(codesForm);
