import { createDownloadResumable, documentDirectory, getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';

const READ = 1; // Android's permission for the installer to read the file
/**
 * Fetches an installation package. Gives what hands it to the device's installer, as often as somebody turns back there;
 * undefined: the answer was no package. The last step of the progress comes only when the file is whole.
 */
export async function fetchPackage(
  from: string,
  progress: (percent: number) => void,
): Promise<(() => Promise<void>) | undefined> {
  const file = `${documentDirectory}rezerad.apk`;
  const task = createDownloadResumable(from, file, {}, ({ totalBytesWritten: got, totalBytesExpectedToWrite: all }) =>
    progress(all > 0 ? Math.min(99, Math.floor((got / all) * 100)) : 0),
  );
  const result = await task.downloadAsync();
  if (result?.status !== 200) return undefined;
  progress(100);
  return async () => {
    const data = await getContentUriAsync(file);
    await startActivityAsync('android.intent.action.VIEW', {
      data,
      flags: READ,
      type: 'application/vnd.android.package-archive',
    });
  };
}
