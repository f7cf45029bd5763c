import { useEffect } from 'react';
import { processError } from '@/core/logging/logger';
import { Portal, Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import { delay } from '@/core/wait';
import { askForCamera, mustAskForCamera } from '@/platform/cameraPermission';

/** Android phones ask for the camera when the home page opens, and say what it is for. */
export function useSystemPermission(): void {
  useEffect(() => {
    const ask = async () => {
      if (!(await mustAskForCamera())) return;
      const toast = Toast.info(t('camera_for_sign_in'), 500);
      await delay(1000);
      await askForCamera().finally(() => Portal.remove(toast));
    };
    ask().catch((error: unknown) => processError(error, '请求相机权限异常'));
  }, []);
}
