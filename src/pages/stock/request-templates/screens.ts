export { SelectMultipleRequestTemplate, SelectStores, SelectTemplateCategory } from './pickers';
export { GoodsDetail } from './GoodsDetail';
export { SearchGoods, SelectGoods } from './goods';
export { TemplateForm } from './templateForm';
export { TemplateList } from './TemplateList';
