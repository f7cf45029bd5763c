// What roles allow. A staff account says in which places somebody holds them.
import { ICode, ICodeKey } from '../../src/core/rights/permissionCodes';
import { permissionFlags } from '../../src/core/rights/permissionFlags';

const codesOf = (what: string) => Object.values(ICodeKey).filter((code) => code.startsWith(what));
const all = [
  ...Object.values(permissionFlags).map(([code, operation]) => `${code}@${operation}`),
  ...codesOf('PERMISSION_FRANCHISE_DISTRIBUTION')
    .filter((code) => code.endsWith('_SETTLEMENT_FORM'))
    .map((code) => `${code}@${ICode.QUERY}`),
  ...codesOf('PERMISSION_PRODUCT').map((code) => `${code}@${ICode.QUERY_COST}`),
  `${ICodeKey.PERMISSION_CLOUD_APP_TABLE_ORDER}@${ICode.CHECK_OUT}`,
  ...codesOf('PERMISSION_ORDER').flatMap((code) =>
    [ICode.CANCEL, ICode.MERCHANT_MEMO, ICode.UPLOAD_IMAGE].map((operation) => `${code}@${operation}`),
  ),
  ...['EDIT', 'DELETE'].map((operation) => `PERMISSION_SETTING_ACCOUNT@${operation}`),
];
const fitting = (pattern: RegExp) => all.filter((right) => pattern.test(right));

export const roles = [
  { id: 'r1', name: '管理员', rights: all },
  /** Looks at documents and the stock, and writes purchase orders without auditing them. */
  {
    id: 'r2',
    name: '店员',
    rights: fitting(
      /^PERMISSION_(CHAIN_(PURCHASE_ORDER|RECEIVE_ORDER|CHECK_ORDER)@(QUERY|EDIT)|ORDER@QUERY|PRODUCT_LOCATION@QUERY)$/,
    ),
  },
  { id: 'r3', name: '会员专员', rights: fitting(/^PERMISSION_CLOUD_APP_CUSTOMER_MGR@/) },
  { id: 'r4', name: '人事查看', rights: fitting(/^PERMISSION_SETTING_ACCOUNT@QUERY$/) },
] as const;
export type RoleId = (typeof roles)[number]['id'];
/** Roles at the point of sale are another system. */
export const posRoles = [
  { id: 'c1', name: '店长' },
  { id: 'c2', name: '收银员' },
  { id: 'c3', name: '服务员' },
];
