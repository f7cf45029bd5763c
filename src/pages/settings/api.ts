// Updates of the app, and its diagnostic logs.
import { api, formOf, type Upload } from '@/core/server/http';
import { serverAdminPath, serverCorePath, serverCrmPath } from '@/core/server/paths';

/** Which updates this merchant's phones get. */
export interface AppConfig {
  android_app_code_push_key?: string;
  ios_app_code_push_key?: string;
}
export const getAppConfig = api.get<void, AppConfig>(`${serverAdminPath}/app_configs.json`);
export const forceUpdate = api.get<void, unknown>(`${serverCorePath}/force_update.json`);
export const testInterface = api.get<void, unknown>(`${serverCrmPath}/endpoint.json`);
export const saveFileLogData = api.post<{ file: Upload; base_path: 'TOVI_APP'; file_path: string }, unknown>(
  `${serverCorePath}/profile_file_libraries/filestore_bank/ftp_upload.json`,
  { body: formOf },
);
