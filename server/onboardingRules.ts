// What the payment platform refuses in the papers of a new merchant, field by field.
import { formatDate } from '../src/core/dates/dates';
import type { StoredMaterial } from '../src/pages/company/finance/onboarding/api';
import { textOf } from './core/router';
import { areas, banks, branchesOf, industries, salesmen } from './seed/paymentPlatform';

/** What arrives: pictures by their ids only. */
export type Papers = Partial<Omit<StoredMaterial, 'settings'>> & {
  settings: Partial<NonNullable<StoredMaterial['settings']>>;
};
type Faults = Record<string, string>;
type Labels = Readonly<Record<string, string>>;

const COMPANY_KINDS = ['enterprise', 'individual_business_no', 'small_and_micro_merchants'];
const CONTACT: Labels = {
  contract_id_card_url: '联系人身份证人像面',
  contact_id_card_burl: '联系人身份证国徽面',
  contract: '联系人姓名',
  contract_id_card_number: '联系人身份证号',
  contact_id_card_start_date: '联系人身份证开始日期',
  contact_id_card_end_date: '联系人身份证结束日期',
  phone: '联系人手机号',
  province: '经营地区',
  city: '经营地区',
  address: '经营地址',
  industry_category: '行业类别',
  entrance_pic_url: '门头照片',
  environment_url: '店内环境照片',
  reception_pic_url: '收银台照片',
};
const LICENSE: Labels = {
  license_url: '营业执照照片',
  merchant_name: '营业执照名称',
  license_code: '营业执照注册号',
  license_start_date: '营业执照开始日期',
  license_effect_date: '营业执照结束日期',
  legal_id_card_aurl: '法人身份证人像面',
  legal_id_card_burl: '法人身份证国徽面',
  legal_id_card_name: '法人姓名',
  legal_id_card_number: '法人身份证号',
  legal_sex: '法人性别',
  legal_id_card_start_date: '法人身份证开始日期',
  legal_id_card_valid_period: '法人身份证结束日期',
};
const CARD: Labels = {
  bank_card_aurl: '银行卡正面照片',
  bank_account_number: '银行卡号',
  bank_account_name: '持卡人姓名',
  bank: '开户行',
  bank_branch_province: '开户地区',
  bank_branch_city: '开户地区',
  bank_branch_name: '开户支行',
};
const SETTLER: Labels = {
  settlement_id_card_aurl: '结算人身份证人像面',
  settlement_id_card_burl: '结算人身份证国徽面',
  settlement_id_card_name: '结算人姓名',
  settlement_id_card_number: '结算人身份证号',
  settlement_sex: '结算人性别',
  settlement_id_card_start_date: '结算人身份证开始日期',
  settlement_id_card_valid_period: '结算人身份证结束日期',
};
const COMPANY: Labels = {
  company_account_name: '对公账户名',
  company_account_number: '对公账号',
  company_bank: '对公开户行',
  company_bank_province: '对公开户地区',
  company_bank_city: '对公开户地区',
  company_bank_name: '对公开户支行',
};
const ENDS = [
  ['contact_id_card_start_date', 'contact_id_card_end_date'],
  ['license_start_date', 'license_effect_date'],
  ['legal_id_card_start_date', 'legal_id_card_valid_period'],
  ['settlement_id_card_start_date', 'settlement_id_card_valid_period'],
] as const;

export function faultsOf({ settings, china_region, salesman_id }: Papers, isStored: (id: string) => boolean): Faults {
  const faults: Faults = {};
  const refuse = (field: string, text: string) => void (faults[field] ??= text);
  const valueOf = (field: string): string => textOf((settings as Record<string, unknown>)[field] || '').trim();
  const isLicensed = settings.business_type !== 'small_and_micro_merchants';
  const isPrivate = settings.settlement_type !== 'PUBLIC';
  const isOthers = isPrivate && settings.legal_person_account === false;
  const required: Labels = {
    ...CONTACT,
    ...(isLicensed && LICENSE),
    ...(isPrivate ? CARD : COMPANY),
    ...(isOthers && SETTLER),
  };

  if (!COMPANY_KINDS.includes(valueOf('business_type'))) refuse('business_type', '商户类型不正确');
  if (!isLicensed && !isPrivate) refuse('settlement_type', '小微商户只能结算到个人银行卡');
  if (!china_region) refuse('china_region', '请选择销售区域');
  for (const [field, label] of Object.entries(required)) {
    const isPicture = field.endsWith('url');
    const value = valueOf(field.replace(/url$/, 'object_id'));
    if (!value) refuse(field, isPicture ? `请上传${label}` : `请填写${label}`);
    else if (isPicture && !isStored(value)) refuse(field, `${label}已失效，请重新上传`);
    if (field.endsWith('_number') && /身份证/.test(label) && value && !/^(\d{15}|\d{17}[\dXx])$/.test(value))
      refuse(field, `${label}不正确`);
  }
  const today = formatDate(new Date());
  for (const [start, end] of ENDS) {
    if (!required[end] || !valueOf(end)) continue;
    if (valueOf(end) < valueOf(start)) refuse(end, `${required[end]}不能早于开始日期`);
    else if (valueOf(end) < today) refuse(end, `${required[end].replace('结束日期', '')}已过期`);
  }

  if (valueOf('industry_category') && !industries.some((one) => one.category_name === valueOf('industry_category')))
    refuse('industry_category', '行业类别不存在');
  if (salesman_id && !salesmen.some(({ id }) => id === salesman_id)) refuse('salesman_id', '销售员不存在');
  const cities = areas.find(({ name }) => name === valueOf('province'))?.areas;
  if (valueOf('city') && !cities?.some(({ name }) => name === valueOf('city'))) refuse('province', '经营地区不存在');
  const [holder, who] = isLicensed ? (['legal_id_card_name', '法人'] as const) : (['contract', '联系人'] as const);
  if (isPrivate && !isOthers && valueOf('bank_account_name') !== valueOf(holder))
    refuse('bank_account_name', `持卡人与${who}不一致，请选择非法人账户`);
  if (isOthers && valueOf('bank_account_name') !== valueOf('settlement_id_card_name'))
    refuse('bank_account_name', '持卡人与结算人不一致');
  if (!isPrivate && valueOf('merchant_name') !== valueOf('company_account_name'))
    refuse('company_account_name', '对公账户名与营业执照名称不一致');
  const [bank, province, city, branch] = isPrivate
    ? ['bank', 'bank_branch_province', 'bank_branch_city', 'bank_branch_name']
    : ['company_bank', 'company_bank_province', 'company_bank_city', 'company_bank_name'];
  if (valueOf(bank) && !banks.includes(valueOf(bank))) refuse(bank, '开户行不存在');
  if (valueOf(branch) && !branchesOf(valueOf(bank), valueOf(province), valueOf(city)).includes(valueOf(branch)))
    refuse(branch, '该开户行在所选地区没有这家支行');
  return faults;
}
