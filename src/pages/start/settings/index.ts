export { sync, type UpdateCheckResult } from './sync';
export { readReminders } from './reminders';
