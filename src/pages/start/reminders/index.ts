/** Leads to the screen on which this phone lets the app go on in the background. */
export const remindTurnOffBatteryOptimization = async (): Promise<void> =>
  (await import('./keepAlive')).remindTurnOffBatteryOptimization();
export { useOnlineOrderApply } from './useOnlineOrderApply';
