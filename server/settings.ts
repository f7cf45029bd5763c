// Updates and diagnostic logs.
import { getAppConfig, saveFileLogData } from '../src/pages/settings/api';
import { on, refuse, type SentFile } from './core/answer';

on(getAppConfig, () => ({}));
on(saveFileLogData, ({ file }) => {
  const [archive] = file as unknown as readonly SentFile[];
  const signature = [...(archive?.bytes.slice(0, 2) ?? [])];
  return signature[0] === 0x50 && signature[1] === 0x4b ? true : refuse('不是压缩包');
});
