export { ProductionCommand } from './ProductionCommand';
export { ProductionTaskCenter } from './ProductionTaskCenter';
