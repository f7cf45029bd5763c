// Signing in, the signed-in account, and where somebody may work.
import {
  approveWebLogin,
  avatarUpload,
  checkPasswordExpire,
  currentPermission,
  getAccountInfo,
  login,
  loginCode,
  resetPassword,
  updateAccount,
} from '../src/core/api/account';
import {
  branchs,
  getAllbranchsByPermission,
  getBrachsByLocationZoneId,
  getBranchsChainByLocationZoneId,
  getChainLocationDetail,
  type Location,
} from '../src/core/api/locations';
import { getStaffByAccount } from '../src/core/api/staff';
import {
  getLanguageList,
  queryCommonSettings,
  readPointName,
  readSystemLanguage,
  saveSystemLog,
} from '../src/core/api/system';
import { getVeskoAuth } from '../src/core/api/vesko';
import { checkExistedProcessing, merchants as merchantsOf, saveStaffID } from '../src/pages/start/sign-in/api';
import { merchantNow, type Person, personNamed, rightsIn } from './core/people';
import { forbid, listOf, on, pageOf, refuse, type SentFile } from './core/router';
import { scenario } from './core/scenario';
import { locationsNow, regionsNow, storesNow, storesUnder } from './core/stores';
import { currentUser, createTokens, redeemRefreshToken } from './core/tokens';
import { hasChain, ofMerchant, sharedRecords } from './core/world';
import { merchants } from './seed/people';
import { staffOf } from './staff';
import { keepPicture } from './uploads';

const passwords = sharedRecords(() => new Map<string, string>());
const codes = sharedRecords(() => new Map<string, string>());
const languages = sharedRecords(() => new Map<string, 'zh_CN' | 'en_US'>());

const detailsOf = ({ username, full_name, staff_id, using_mfa = false }: Person) => ({
  id: `a${staff_id}`,
  username,
  full_name,
  phone: username,
  using_mfa,
});
/** The code of every message is the end of the phone number: nothing is sent here. */
on(loginCode, ({ username }) => {
  if (!personNamed(username)) return refuse('该手机号未注册');
  codes().set(username, username.slice(-6));
  return true;
});
on(login, ({ username, password, phone, sms_code, ...rest }) => {
  const grant_type: string = rest.grant_type;
  if (grant_type === 'refresh_token') {
    const refreshedUser = redeemRefreshToken((rest as unknown as { refresh_token?: string }).refresh_token ?? '');
    const person = refreshedUser ? personNamed(refreshedUser) : undefined;
    return person ? { ...createTokens(person.username), userDetails: detailsOf(person) } : forbid('登录已失效');
  }
  const person = personNamed(grant_type === 'sms_code' ? phone : username);
  const isCorrect =
    grant_type === 'sms_code'
      ? Boolean(sms_code) && codes().get(phone ?? '') === sms_code
      : Boolean(password) && person && (passwords().get(person.username) ?? person.password) === password;
  if (!person || !isCorrect) return refuse(grant_type === 'sms_code' ? '验证码错误' : '手机号或密码错误');
  codes().delete(person.username);
  return { ...createTokens(person.username), userDetails: detailsOf(person) };
});
on(resetPassword, ({ username, new_password, confirm_password, verify_code }) => {
  if (codes().get(username) !== verify_code) return refuse('验证码错误');
  if (new_password.length < 8 || new_password !== confirm_password) return refuse('密码不符合要求');
  passwords().set(username, new_password);
  return true;
});
on(checkPasswordExpire, () => false);
const photos = sharedRecords(() => new Map<string, string>());
on(getAccountInfo, () => ({ ...detailsOf(currentUser()), avatar: photos().get(currentUser().username) }));
on(avatarUpload, ({ file }) => {
  const [picture] = file as unknown as readonly SentFile[];
  if (!picture) return refuse('没有收到图片');
  photos().set(currentUser().username, keepPicture(picture).src);
  return true;
});
on(updateAccount, ({ language }) => {
  languages().set(currentUser().username, language === 'ENGLISH' ? 'en_US' : 'zh_CN');
  return true;
});
on(getLanguageList, () => [
  { value: 'zh_CN', language: 'CHINESE' },
  { value: 'en_US', language: 'ENGLISH' },
]);
on(readSystemLanguage, () => ({ value: languages().get(currentUser().username) ?? '' }));
on(approveWebLogin, ({ token }) => (token ? true : refuse('二维码已失效')));

/** Each merchant keeps its own list of who works there. */
const worksFor = ({ id, merchant_id }: (typeof merchants)[number]) =>
  ofMerchant(merchant_id, () => personNamed(currentUser().username))?.merchants.includes(id);
on(merchantsOf, () => merchants.filter(worksFor));
on(checkExistedProcessing, () => false);
on(saveStaffID, ({ merchant_id }) =>
  merchants.some((one) => one.merchant_id === merchant_id && worksFor(one))
    ? { staff_id: currentUser().staff_id }
    : refuse('没有该商户的权限'),
);
on(branchs, ({ merchant_id, active }) =>
  ofMerchant(merchant_id, () => {
    const { username, full_name } = currentUser();
    const { places = [] } = personNamed(username) ?? {};
    const isKnown = merchants.some((merchant) => merchant.merchant_id === merchant_id && merchant.id === merchantNow());
    const isAccessible = ({ id }: { id: string }) =>
      isKnown && places.includes(id) && !scenario().closedStores.includes(id);
    const openStores = storesNow().filter((store) => String(active) !== 'true' || store.active || store.close_is);
    return {
      location_zone_list: regionsNow().filter(isAccessible),
      location_list: hasChain() ? openStores.filter(isAccessible) : [],
      merchant_chain_enable: hasChain(),
      staff_name: full_name,
    };
  }),
);
on(getBranchsChainByLocationZoneId, () => {
  const [{ id, name } = { id: '', name: '' }] = locationsNow();
  return { id, name, headquarters: true };
});
on(getBrachsByLocationZoneId, ({ location_zone_id }) =>
  storesNow()
    .filter((store) => store.active && (location_zone_id === 'z0' || store.location_zone_id === location_zone_id))
    .map(({ id, name }) => ({ id, name })),
);
on(getChainLocationDetail, ({ id }) => {
  const { headquarters, ...location } = locationsNow().find((one) => one.id === id) ?? refuse('门店不存在');
  return headquarters ? { ...location, headquarters } : location; // some services leave out what is false
});
interface StoreFilter {
  location_type?: string;
  location_zone_id?: string;
  geo_name_list?: unknown;
  tag_name_list?: unknown;
}
const isMatch = (store: Location, { location_type, location_zone_id: zone, ...lists }: StoreFilter): boolean => {
  const cities = listOf(lists.geo_name_list);
  const tags = listOf(lists.tag_name_list);
  return (
    (!location_type || store.location_type === location_type) &&
    (!zone || storesUnder(zone).includes(store.id)) &&
    (!cities.length || cities.some((name) => name === store.city || name === store.province)) &&
    (!tags.length || (store.location_tag_list ?? []).some(({ name }) => tags.includes(name)))
  );
};
on(getAllbranchsByPermission, (query) => {
  const preferred = listOf(query.location_id_list); // the asking person may see others, too
  const visible = storesNow().filter(
    (store) => store.active && currentUser().places.includes(store.id) && isMatch(store, query),
  );
  return pageOf(
    { ...query, search: query.query_name },
    [...visible.filter(({ id }) => preferred.includes(id)), ...visible.filter(({ id }) => !preferred.includes(id))],
    ({ code = '', name }) => code + name,
  );
});
on(currentPermission, ({ account_id, location_id, location_zone_id }) => {
  if (account_id !== currentUser().username) return refuse('只能查询自己的权限');
  const place = location_zone_id ?? location_id;
  return place ? rightsIn(currentUser(), place) : currentUser().rights;
});
on(getVeskoAuth, () => currentUser().bridge ?? false);

on(getStaffByAccount, () => staffOf(currentUser()));
on(queryCommonSettings, () => ({
  profile_resource_v2_other_setting: { query_date_type: 'CHECKOUT', location_edit_issue_product: false },
  profile_product_setting: { auto_generate_product_barcode_enable: true, auto_generate_sku_num_enable: true },
}));
on(readPointName, () => '积分');
on(saveSystemLog, () => true);
