import { formPage } from '@/machines/forms/FormPage';
import { categoryForm } from './categoryForm';
import { deletionForm } from './deletionForm';

export { SelectClassify, SelectProductCategory } from './choices';
export { ManageClassify } from './ManageClassify';
export const AddClassify = formPage(categoryForm);
export const DeleteClassify = formPage(deletionForm);
