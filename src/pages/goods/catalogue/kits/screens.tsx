export { KitGroup } from './groups';
export { KitGroupSort } from './order';
export { ProductSearch, ProductSelect } from './picker';
