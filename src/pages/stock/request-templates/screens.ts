export { SelectMultipleRequestTemplate, SelectStores, SelectTemplateCategory } from './choices';
export { GoodsDetail } from './GoodsDetail';
export { SearchGoods, SelectGoods } from './goods';
export { TemplateForm } from './templateForm';
export { TemplateList } from './TemplateList';
