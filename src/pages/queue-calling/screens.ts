export { QueueCalling } from './QueueCalling';
