import { api } from '../server/http';
import { serverChainPath } from '../server/paths';
import type { AppProductSettings, ChainSettings } from '../store/chain';

/** The merchant's settings of its supply chain. */
export const readBaseSettings = api.get<void, ChainSettings | null>(
  `${serverChainPath}/profile_resources/content.json`,
);
/** What the app shows of products in one store. */
export const getAppProductSetting = api.get<
  { location_id?: string; resource_name_list: readonly string[] },
  AppProductSettings | null
>(`${serverChainPath}/location_profile_resource/app_item.json`);
