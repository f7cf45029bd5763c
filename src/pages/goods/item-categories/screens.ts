import { formPage } from '@/machines/forms/FormPage';
import { categoryForm } from './categoryForm';
import { deletionForm } from './deletionForm';

export { SelectClassify, SelectProductCategory } from './pickers';
export { ManageClassify } from './CategoryList';
export const AddClassify = formPage(categoryForm);
export const DeleteClassify = formPage(deletionForm);
