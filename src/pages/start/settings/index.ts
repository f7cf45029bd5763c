export { sync, type UpdateCheckResult } from './checkForUpdate';
export { readReminders } from './reminders';
