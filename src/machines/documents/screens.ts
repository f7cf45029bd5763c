export { ProductionResult, Result } from './page/Result';
