import { remindTurnOffBatteryOptimization } from './batteryOptimization';

const mockOpened: string[] = [];
/** The screens that this phone has. */
let mockThere: string[] = [];
let mockMaker = '';
jest.mock('@/platform/batteryOptimization', () => {
  const open = async (name: string) => {
    mockOpened.push(name);
    if (!mockThere.includes(name)) throw new Error('No such screen');
  };
  return {
    phoneMaker: () => mockMaker,
    showActivity: (packageName: string, activity = packageName) => open(activity.split('.').at(-1) ?? ''),
    requestIgnoreBatteryOptimizations: () => open('dialog'),
    getXiaomiSetting: () => open('autostart'),
  };
});
const POWER = 'Settings$HighPowerApplicationsActivity';
test.each([
  ['Google', ['dialog'], ['dialog']],
  ['Google', ['settings'], ['dialog', POWER, 'settings']],
  ['Xiaomi', ['AutoStartManagementActivity'], ['autostart', 'AutoStartManagementActivity']],
  ['HUAWEI', ['BootStartActivity'], ['StartupNormalAppListActivity', 'BootStartActivity']],
  ['OPPO', ['dialog'], ['StartupAppListActivity', 'StartupAppListActivity', 'PowerUsageModelActivity', 'dialog']],
  ['SUNMI', ['ManageApplications'], [POWER, 'ManageApplications']],
])('%s with %p opens the first screen that is there', async (maker, screens, expected) => {
  mockOpened.length = 0;
  [mockMaker, mockThere] = [maker, screens];
  await remindTurnOffBatteryOptimization();
  expect(mockOpened).toEqual(expected);
});
