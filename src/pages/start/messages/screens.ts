export { News } from './News';
export { NewsDetail } from './NewsDetail';
export { SystemNotification } from './SystemNotification';
