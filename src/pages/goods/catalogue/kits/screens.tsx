export { KitGroup } from './groupForm';
export { KitGroupSort } from './groupOrder';
export { ProductSearch, ProductSelect } from './productPicker';
