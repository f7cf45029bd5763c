import { formPage } from '@/machines/forms/FormPage';
import { categoryForm } from './categoryForm';

export { CategoryManage } from './CategoryList';
export { CategoryParent } from './CategoryParent';
export { CategorySort } from './CategorySort';
export const AddAndEditCategory = formPage(categoryForm);
