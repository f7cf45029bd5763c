export { OrderEvaluateDetail } from './EvaluationDetail';
export { OrderEvaluate } from './EvaluationList';
