export { ProductionResult, Result } from './Result';
