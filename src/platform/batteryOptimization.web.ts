export const endsApps = false;
export const phoneMaker = (): string => '';
const unsupported = async (): Promise<void> => {
  throw new Error('A page opens no screens of the system');
};
export const showActivity: (packageName: string, className?: string) => Promise<void> = unsupported;
export const requestIgnoreBatteryOptimizations = unsupported;
export const getXiaomiSetting = unsupported;
