export const endsApps = false;
export const phoneMaker = (): string => '';
const none = async (): Promise<void> => {
  throw new Error('A page opens no screens of the system');
};
export const showActivity: (packageName: string, className?: string) => Promise<void> = none;
export const requestIgnoreBatteryOptimizations = none;
export const getXiaomiSetting = none;
