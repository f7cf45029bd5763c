export { sync, type UpdateCheckResult } from './sync';
