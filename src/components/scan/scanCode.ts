import { checkCameraPermission } from '@/core/devicePermissions';
import { openPicker } from '@/core/navigation';

/** Opens the scanner and waits for a code; undefined when the user turned back or the camera may not be used. */
export async function scanCode(): Promise<string | undefined> {
  const allowed = await checkCameraPermission().catch(() => false);
  if (!allowed) return undefined;
  let code: string | undefined;
  await openPicker('scan', { onBarCodeRead: (scanned: string) => void (code = scanned) });
  return code;
}
