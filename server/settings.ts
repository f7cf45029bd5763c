// Updates, diagnostic logs, and who gets which notices.
import {
  getAppConfig,
  getStaffNewsSetting,
  type NoticeSettings,
  saveFileLogData,
  setStaffNewsSetting,
} from '../src/pages/start/settings/api';
import { on, refuse, type SentFile } from './core/router';
import { currentUser } from './core/tokens';
import { records } from './core/world';

on(getAppConfig, () => ({}));
on(saveFileLogData, ({ file }) => {
  const [archive] = file as unknown as readonly SentFile[];
  const signature = [...(archive?.bytes.slice(0, 2) ?? [])];
  return signature[0] === 0x50 && signature[1] === 0x4b ? true : refuse('不是压缩包');
});

const noticesOf = records(() => new Map<string, NoticeSettings>());
on(getStaffNewsSetting, () => noticesOf().get(currentUser().staff_id) ?? null);
on(setStaffNewsSetting, (changes) => {
  const { staff_id } = currentUser();
  noticesOf().set(staff_id, { ...noticesOf().get(staff_id), ...changes });
  return true;
});
