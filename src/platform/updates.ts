import { checkForUpdateAsync, fetchUpdateAsync, isEnabled, reloadAsync } from 'expo-updates';

/** A newer version of the app's logic, or of the whole app. */
export interface Bundle {
  description: string;
  /** It was installed before and did not start. */
  failedInstall: boolean;
  /** It needs a newer installation package. */
  needsPackage: boolean;
  /** Gives what installs it: the app starts anew. */
  download: (progress: (received: number, total: number) => void) => Promise<() => Promise<void>>;
}
/** What waits under the channel's key. Off until the build names the server of its updates. */
export async function findBundle(_key: string): Promise<Bundle | undefined> {
  if (!isEnabled) return undefined;
  const found = await checkForUpdateAsync();
  if (!found.isAvailable) return undefined;
  const { metadata = {} } = found.manifest as { metadata?: { description?: string; needsPackage?: boolean } };
  return {
    description: metadata.description ?? '',
    failedInstall: found.isRollBackToEmbedded,
    needsPackage: metadata.needsPackage === true,
    async download(progress) {
      progress(0, 1);
      await fetchUpdateAsync();
      progress(1, 1);
      return () => reloadAsync();
    },
  };
}
