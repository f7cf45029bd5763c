// What roles allow. A staff account says in which places somebody holds them.
import { ICode, ICodeKey } from '../../src/core/rights/permissionCodes';
import { permissionFlags } from '../../src/core/rights/permissionFlags';

const codesOf = (prefix: string) => Object.values(ICodeKey).filter((code) => code.startsWith(prefix));
/** All that this merchant knows. */
export const everyRight: readonly string[] = [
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
const rightsMatching = (pattern: RegExp) => everyRight.filter((right) => pattern.test(right));
const rightsWithout = (pattern: RegExp) => everyRight.filter((right) => !pattern.test(right));
/** What the headquarters keep for all: the products and what they are made of, and how the chain works. */
const CHAIN = /^PERMISSION_(PRODUCT|PRODUCT_KIT|PRODUCT_TYPE|PRODUCT_OPTION_\w+|CHAIN_SETTINGS)@/;
const CHAIN_OR_PLACES = /^PERMISSION_(CHAIN_DOCUMENT|SETTING_LOCATION)@|@DISTRIBUTION$/;

/** What only a chain needs: goods and products pass from one of its places to another. */
export const betweenPlaces =
  /_CHAIN_(REQUEST_ORDER|TRANSFER_(IN|OUT)_ORDER|INNER_APPLY_ORDER)|_TRANSFER_TRACK@|@DISTRIBUTION$/;

export const roles = [
  { id: 'r1', name: '管理员', rights: everyRight },
  /** Looks at documents and the stock, and writes purchase orders without auditing them. */
  {
    id: 'r2',
    name: '店员',
    rights: rightsMatching(/^PERMISSION_(CHAIN_(PURCHASE_ORDER|RECEIVE_ORDER|CHECK_ORDER)@(QUERY|EDIT)|ORDER@QUERY)$/),
  },
  { id: 'r3', name: '会员专员', rights: rightsMatching(/^PERMISSION_CLOUD_APP_CUSTOMER_MGR@/) },
  { id: 'r4', name: '人事查看', rights: rightsMatching(/^PERMISSION_SETTING_ACCOUNT@QUERY$/) },
  /** Goes from store to store: who works there, and what they sell. */
  { id: 'r5', name: '区域经理', rights: rightsWithout(CHAIN) },
  /** All that happens in a store in a day, and its own records. */
  { id: 'r6', name: '店长', rights: rightsWithout(CHAIN).filter((right) => !CHAIN_OR_PLACES.test(right)) },
  /** Buys, makes and sends goods for all stores. */
  {
    id: 'r7',
    name: '配送主管',
    rights: rightsWithout(CHAIN).filter((right) => !CHAIN_OR_PLACES.test(right) || /DOCUMENT/.test(right)),
  },
] as const;
export type RoleId = (typeof roles)[number]['id'];
/** Roles at the point of sale are another system. */
export const posRoles = [
  { id: 'c1', name: '店长' },
  { id: 'c2', name: '收银员' },
  { id: 'c3', name: '服务员' },
];
