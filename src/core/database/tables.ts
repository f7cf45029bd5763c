// The local tables. Names and columns come from here only; values are always bound.
export const TOVI_APP_STORE = 'tovi_app_store';
export const TOVI_CHAIN_PRODUCT = 'tovi_chain_product';
export const TOVI_CHAIN_PRODUCT_CATEGORY = 'tovi_chain_product_category';
export const TOVI_CHAIN_GOODS_CATEGORY = 'tovi_chain_goods_category';
export const TOVI_CHAIN_PRODUCT_IMAGE = 'tovi_chain_product_image';
export const TOVI_CHAIN_PRODUCT_OPTION = 'tovi_chain_product_option';
export const TOVI_CHAIN_PRODUCT_UNIT = 'tovi_chain_product_unit';
export const TOVI_CHAIN_PRODUCT_VARIANT_BARCODE = 'tovi_chain_product_variant_barcode';
export const TOVI_CHAIN_PRODUCT_USE_UNIT_LIST = 'tovi_chain_product_use_unit_list';
export const TOVI_SETTING_REMINDER = 'tovi_setting_reminder';
export const TOVI_HARDWARE_PRINTER = 'tovi_hardware_printer';

const ID = 'VARCHAR(255) PRIMARY KEY NOT NULL';
const NAME = 'VARCHAR(255) NOT NULL';
const TEXT = 'VARCHAR(255) DEFAULT NULL';
const TIME = 'DATETIME';
const FLAG = 'BOOLEAN DEFAULT NULL';
const SWITCH = 'BOOLRAN DEFAULT false';
const NUMBER = 'INT(11) DEFAULT NULL';
/** Columns in their order; "" holds what concerns the whole table. */
type Columns = Readonly<Record<string, string>>;

export const localDatabase: Readonly<Record<string, Columns>> = {
  [TOVI_APP_STORE]: { module: ID, content: 'text', created_at: TIME, updated_at: TIME },
  [TOVI_CHAIN_GOODS_CATEGORY]: {
    created_at: TIME,
    item_type_code: NAME,
    item_type_id: ID,
    item_type_name: NAME,
    merchant_id: NAME,
    parent_id: TEXT,
    updated_at: TIME,
  },
  [TOVI_CHAIN_PRODUCT]: {
    id: ID,
    product_id: TEXT,
    merchant_id: TEXT,
    title: TEXT,
    product_type_id: TEXT,
    handle: TEXT,
    vendor_id: TEXT,
    status: TEXT,
    deleted: FLAG,
    created_at: TIME,
    updated_at: TIME,
    deleted_at: TIME,
    shorthand_character: TEXT,
    first_character: 'CHAR(1)',
    mode: TEXT,
    stop_purchase_is: FLAG,
    disuse_is: FLAG,
    stop_sell_is: FLAG,
    image_id: TEXT,
    body_html: 'text',
    barcode: TEXT,
    sku: TEXT,
    multi_bar_code: 'text',
    product_variant_image: 'text',
    inventory_check_type: TEXT,
    spec: TEXT,
  },
  [TOVI_CHAIN_PRODUCT_CATEGORY]: {
    id: ID,
    merchant_id: NAME,
    name: NAME,
    shorthand_character: 'VARCHAR(100)',
    first_character: 'CHAR(1)',
    parent_id: TEXT,
    position: 'INT(11) NOT NULL',
    created_at: `${TIME} NOT NULL`,
    updated_at: `${TIME} NOT NULL`,
  },
  [TOVI_CHAIN_PRODUCT_IMAGE]: {
    id: ID,
    product_id: TEXT,
    merchant_id: NAME,
    alt: TEXT,
    height: NUMBER,
    width: NUMBER,
    size: 'UNSIGNED BIGINT(20) DEFAULT NULL',
    position: NUMBER,
    src: 'VARCHAR(500) NOT NULL',
    created_at: `${TIME} NOT NULL`,
    updated_at: `${TIME} NOT NULL`,
  },
  [TOVI_CHAIN_PRODUCT_OPTION]: {
    id: ID,
    product_id: NAME,
    merchant_id: NAME,
    name: NAME,
    position: 'INT(11) NOT NULL',
    created_at: `${TIME} NOT NULL`,
    updated_at: `${TIME} NOT NULL`,
    shorthand_character: 'VARCHAR(100)',
    product_option_value_list: 'VARCHAR(1000)',
    first_character: 'CHAR(1)',
  },
  [TOVI_CHAIN_PRODUCT_UNIT]: {
    product_id: ID,
    merchant_id: TEXT,
    base_unit: TEXT,
    sub_unit1: TEXT,
    sub_unit_rate1: TEXT,
    sub_unit2: TEXT,
    sub_unit_rate2: TEXT,
    assist_unit: TEXT,
    assist_unit_rate: TEXT,
    base_unit_chain_is: FLAG,
    sub_unit1_chain_is: FLAG,
    sub_unit2_chain_is: FLAG,
    use_assist_unit_is: FLAG,
    assist_unit_chain_is: FLAG,
    inventory_unit: TEXT,
    created_at: TIME,
    use_unit: TEXT,
    item_type_name: TEXT,
  },
  [TOVI_CHAIN_PRODUCT_USE_UNIT_LIST]: { product_id: NAME, sub_unit: NAME, sub_unit_rate: 'VARCHAR(25) NOT NULL' },
  [TOVI_CHAIN_PRODUCT_VARIANT_BARCODE]: {
    product_variant_id: NAME,
    barcode_num: 'INT(11) NOT NULL',
    product_id: NAME,
    merchant_id: NAME,
    barcode: NAME,
    created_at: `${TIME} NOT NULL`,
    updated_at: `${TIME} NOT NULL`,
  },
  [TOVI_HARDWARE_PRINTER]: {
    id: ID,
    merchant_id: TEXT,
    location_id: TEXT,
    name: TEXT,
    address: TEXT,
    type: TEXT,
    content: 'text',
    created_at: TIME,
    updated_at: TIME,
  },
  [TOVI_SETTING_REMINDER]: {
    id: ID,
    location_id: NAME,
    merchant_id: NAME,
    reserve_enable: SWITCH,
    online_store_mp_enable: SWITCH,
    new_order_reminder_enable: SWITCH,
    refund_order_reminder_enable: SWITCH,
    delivery_abnormal_reminder_enable: SWITCH,
    reminder_shock_enable: SWITCH,
    rider_receives_order_reminder_enable: SWITCH,
    new_scan_code_pay_order_enable: SWITCH,
    shipping_exception_reminder_enable: SWITCH,
    lock_screen_notice_enable: SWITCH,
    created_at: TIME,
    updated_at: TIME,
  },
};
const wholeTable: Readonly<Record<string, string>> = {
  [TOVI_CHAIN_PRODUCT_VARIANT_BARCODE]: ', PRIMARY KEY (product_variant_id, barcode_num)',
};
export const columnsOf = (table: string): string[] => Object.keys(localDatabase[table] ?? {});
export const createStatement = (table: string): string => {
  const columns = Object.entries(localDatabase[table] ?? {}).map(([name, type]) => `${name} ${type}`);
  return `CREATE TABLE IF NOT EXISTS ${table} (${columns.join(', ')}${wholeTable[table] ?? ''})`;
};
/** A column that is added to a table with rows can be neither a key nor without a value. */
export const addStatement = (table: string, column: string): string =>
  `ALTER TABLE ${table} ADD COLUMN ${column} ${(localDatabase[table]?.[column] ?? '').replace(/ PRIMARY KEY| NOT NULL/g, '')}`;

/** Each moves the database's version on by one. */
export const migrations: readonly (readonly string[])[] = [
  [
    'ALTER TABLE tovi_chain_product RENAME TO tovi_chain_product_migrate;',
    'CREATE TABLE tovi_chain_product AS SELECT id,merchant_id,title,product_type_id,handle,vendor_id,status,deleted,created_at,updated_at,deleted_at,shorthand_character,first_character,mode,stop_purchase_is,disuse_is,stop_sell_is,image_id,body_html FROM tovi_chain_product_migrate;',
    'DROP TABLE IF EXISTS tovi_chain_product_migrate;',
  ],
];
