import { field } from './fields';

/** How the Vesko back-end delivers; "invenory" is its own spelling. */
export interface VeskoSettings {
  request_center_invenory_ignore?: boolean;
}
export const [veskoSettings, changeVeskoSettings] = field<VeskoSettings>(
  'CHANGE_VESKO_SETTINGS',
  { request_center_invenory_ignore: false },
  { row: 'settings' },
);
export const vesko = { settings: veskoSettings };
