// Makers of phones end apps in the background to save power, and each has its own screen to allow one.
import { processError, toviLog } from '@/core/logging/logger';
import {
  getXiaomiSetting,
  phoneMaker,
  requestIgnoreBatteryOptimizations,
  showActivity,
} from '@/platform/batteryOptimization';

type Screen = readonly [packageName: string, activity?: string, log?: string];
const SETTINGS = 'com.android.settings';
const POWER = 'com.android.settings.Settings$HighPowerApplicationsActivity';
/** Opens the first that is there. False: none of them. */
async function openFirst(screens: readonly Screen[]): Promise<boolean> {
  for (const [packageName, activity, log] of screens) {
    try {
      await showActivity(packageName, activity);
      if (log) toviLog(log);
      return true;
    } catch {
      // the next one
    }
  }
  return false;
}
async function askSystem(): Promise<void> {
  try {
    await requestIgnoreBatteryOptimizations();
    toviLog('系统对话框调用成功');
  } catch (error) {
    toviLog(`系统对话框失败，错误: ${String(error)}`);
    if (await openFirst([[SETTINGS, POWER, '备选方案：跳转到电池优化设置页面']])) return;
    toviLog('备选方案也失败');
    if (!(await openFirst([[SETTINGS]]))) processError(error, '电池优化设置打开失败', {}, 'log');
  }
}

const getLegacyXiaomiSetting = () =>
  openFirst([['com.miui.securitycenter', 'com.miui.permcenter.autostart.AutoStartManagementActivity']]);
const getHuaweiSetting = () =>
  openFirst([
    ['com.huawei.systemmanager', 'com.huawei.systemmanager.startupmgr.ui.StartupNormalAppListActivity'],
    ['com.huawei.systemmanager', 'com.huawei.systemmanager.optimize.bootstart.BootStartActivity'],
  ]);
async function goOPPOSetting(): Promise<boolean> {
  const opened = await openFirst([
    ['com.coloros.safecenter', 'com.coloros.safecenter.startupapp.StartupAppListActivity'],
    ['com.coloros.safecenter', 'com.coloros.safecenter.permission.startup.StartupAppListActivity'],
    ['com.coloros.oppoguardelf', 'com.coloros.powermanager.fuelgaue.PowerUsageModelActivity'],
  ]);
  if (!opened) processError(new Error('no screen'), 'oppo跳转电源设置失败', {}, 'log');
  return opened;
}
async function getSunmiSetting(): Promise<boolean> {
  const opened = await openFirst([
    [SETTINGS, POWER, 'Sunmi设备：跳转到电池优化设置页面'],
    [SETTINGS, 'com.android.settings.applications.ManageApplications', 'Sunmi设备：跳转到应用管理页面'],
    [SETTINGS, undefined, 'Sunmi设备：跳转到通用设置页面'],
  ]);
  if (!opened) toviLog('Sunmi设备：所有跳转方式都失败，使用系统对话框');
  return opened;
}
const makers: readonly (readonly [maker: string, open: () => Promise<boolean>])[] = [
  [
    'xiaomi',
    () =>
      getXiaomiSetting().then(
        () => true,
        () => getLegacyXiaomiSetting(),
      ),
  ],
  ['huawei', getHuaweiSetting],
  ['oppo', goOPPOSetting],
  ['sunmi', getSunmiSetting],
];
/** Opens the phone's screen on which the app is allowed to run in the background. */
export async function remindTurnOffBatteryOptimization(): Promise<void> {
  const maker = phoneMaker();
  toviLog(`当前设备制造商: ${maker}`);
  const openMakerScreen = makers.find(([name]) => maker.toLowerCase().includes(name))?.[1];
  if (openMakerScreen && (await openMakerScreen())) return;
  if (!openMakerScreen) toviLog('标准Android设备：使用系统对话框');
  await askSystem();
}
