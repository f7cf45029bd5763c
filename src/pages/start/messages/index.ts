export { getOmsAccountMessageAlert } from './api';
export { News } from './News';
export { readSummary, useUnread } from './summary';
