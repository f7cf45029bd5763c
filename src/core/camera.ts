import { cameraAllowed, openAppSettings } from '@/platform/camera';
import { Modal } from './overlay';
import { t } from './texts';

/**
 * Await it before the scanner opens. It rejects with false when the camera may not be used, after telling the user where
 * to allow it: so the action that waits ends there.
 */
export async function checkCameraPermission(): Promise<true> {
  const allowed = await cameraAllowed().catch(() => undefined);
  if (allowed) return true;
  if (allowed === false)
    Modal.alert(
      t('alert'),
      t('current_canmer_permission'),
      openAppSettings ? [{ text: t('cancel') }, { text: t('go_config'), onPress: openAppSettings }] : [],
    );
  // oxlint-disable-next-line no-throw-literal, typescript/only-throw-error
  throw false;
}
