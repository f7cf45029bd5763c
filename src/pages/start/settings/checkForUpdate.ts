import { Platform } from 'react-native';
import { processError, toviLog } from '@/core/logging/logger';
import { windowServer } from '@/core/server/header';
import { delay } from '@/core/wait';
import { type Bundle, findBundle } from '@/platform/updates';
import { getAppConfig } from './api';

// Where installation packages lie, and the release channels: settings of the build.
export const BINARY_ANDROID_URL = process.env.EXPO_PUBLIC_ANDROID_PACKAGE ?? '';
export const BINARY_ANDROID_BETA_URL = process.env.EXPO_PUBLIC_ANDROID_BETA_PACKAGE ?? '';
export const BINARY_IOS_URL = process.env.EXPO_PUBLIC_IOS_STORE ?? '';
const KEYS = {
  android: process.env.EXPO_PUBLIC_ANDROID_UPDATE_KEY ?? '',
  ios: process.env.EXPO_PUBLIC_IOS_UPDATE_KEY ?? '',
};
/** The Android package of this build. */
export const packageUrl = (): string =>
  windowServer.clientConfig.header.baseUrlType === 'PROD' ? BINARY_ANDROID_URL : BINARY_ANDROID_BETA_URL;

export interface UpdateCheckResult {
  /** 0: nothing to install, 1: newer logic waits, 2: a newer installation package is needed. */
  updated: 0 | 1 | 2;
  bundle?: Bundle;
  binaryUpdate?: Bundle;
}
/** Whether there is an update. After ten seconds without an answer, and after a failure, there is none. */
export const sync = (): Promise<UpdateCheckResult> =>
  Promise.race([findUpdate(), delay(10_000, { updated: 0 as const })]);
async function findUpdate(): Promise<UpdateCheckResult> {
  try {
    const platform = Platform.OS === 'ios' ? 'ios' : 'android';
    const config = await getAppConfig();
    const merchantKey = config.isSuccess() ? config.success().data?.[`${platform}_app_code_push_key`] : '';
    const bundle = await findBundle(merchantKey || KEYS[platform]);
    if (!bundle) return { updated: 0 };
    if (bundle.needsPackage) return { updated: 2, bundle, binaryUpdate: bundle };
    return { updated: 1, bundle };
  } catch (error) {
    processError(error, '获取更新配置失败');
    toviLog(`获取更新配置失败：${error instanceof Error ? error.message : JSON.stringify(error)}。`);
    return { updated: 0 };
  }
}
