// The diagnostic logs: sent when somebody asks for help, removed when they are old.
import { reasonOf } from '@/components/calls';
import { formatDate, MOMENT } from '@/core/dates/dates';
import { clearAllOrderCache, draftKeys, isOwnDraft } from '@/core/drafts';
import { flushLog, LOG } from '@/core/logging/appLogFile';
import { processError } from '@/core/logging/logger';
import { Portal, Toast } from '@/core/overlay';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import { delay } from '@/core/wait';
import { zip } from '@/core/zip';
import { archiveFile, databaseCopy } from '@/platform/archive';
import { files } from '@/platform/files';
import { clearPictures } from '@/platform/pictureCache';
import { DATABASE } from '@/platform/sharedDatabase';
import { saveFileLogData } from './api';

const UPLOAD_TIMEOUT = 100_000;

/** Packs the logs and the local database and sends them. The archive is deleted in any case. */
export async function uploadLogs(): Promise<void> {
  const toast = Toast.loading(t('uploading'), 100, undefined, false);
  try {
    await flushLog();
    const names = (await files.names()).filter((name) => name.includes(LOG));
    const logs = await Promise.all(
      names.map(async (name) => ({ name, bytes: new TextEncoder().encode((await files.read(name)) ?? '') })),
    );
    const database = await databaseCopy(DATABASE);
    const now = formatDate(new Date(), MOMENT);
    const name = `pos-app-log-${now.replace(' ', 'T').replaceAll(':', '-')}.zip`;
    const { file, remove } = archiveFile(
      name,
      zip([...logs, ...(database ? [{ name: DATABASE, bytes: database }] : [])]),
    );
    const code = store.getState().user.merchant?.code ?? '';
    const upload = saveFileLogData({ file, base_path: 'TOVI_APP', file_path: `${now.slice(0, 10)}/${code}` }).finally(
      remove,
    );
    const response = await Promise.race([upload, delay(UPLOAD_TIMEOUT)]);
    Portal.remove(toast);
    if (!response) Toast.offline(t('上传日志超时'), 1.5);
    else if (response.isSuccess()) Toast.success(t('upload_success'), 1);
    else Toast.offline(reasonOf(response.fail()), 1.5);
  } catch (error) {
    Portal.remove(toast);
    Toast.offline(t('日志上传失败'), 1.5);
    processError(error, '日志上传失败');
  }
}

const DAY = 86_400_000;
/** One's own drafts whatever their age, and logs of more than 20 days. */
export function oldFiles(names: readonly string[], now: number): string[] {
  return names.filter((name) => {
    if (isOwnDraft(name)) return true;
    const at = name.indexOf(LOG);
    if (at < 0) return false;
    const day = new Date(`${name.slice(at + LOG.length, name.indexOf('.text'))}T00:00:00`).getTime();
    return day < now - 20 * DAY;
  });
}
export async function clearCache(): Promise<void> {
  await clearAllOrderCache(draftKeys);
  const old = oldFiles(await files.names(), Date.now());
  await Promise.all(old.map((name) => files.remove(name)));
  // A colleague's draft may have pictures that were not sent yet.
  await clearPictures(async () =>
    Promise.all((await files.names()).filter((name) => name.includes('@')).map((name) => files.read(name))),
  );
}
