export { downloadPrintConfig } from './settings';
