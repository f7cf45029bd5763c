export { addBrand, type Brand, getBrandDetail, getBrandList } from './api';
