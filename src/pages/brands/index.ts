export { getBrandDetail } from './api';
