export { About } from './About';
export { NetCheck } from './NetCheck';
export { NewsSetting } from './NewsSetting';
export { PersonalData } from './PersonalData';
export { ReminderSettings } from './ReminderSettings';
export { Setting } from './Setting';
export { Update, UpdateBinary } from './Update';
export { UpdatePassword } from './UpdatePassword';
