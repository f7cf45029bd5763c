import { formPage } from '@/machines/forms/FormPage';
import { categoryForm } from './categoryForm';
import { deletion } from './deletion';

export { SelectClassify, SelectProductCategory } from './choices';
export { ManageClassify } from './ManageClassify';
export const AddClassify = formPage(categoryForm);
export const DeleteClassify = formPage(deletion);
