// Every feature that the app opens, in the order in which the menu shows them, and who is offered it.
import type { Permissions, PermissionFlag, ScopeType } from '@/core/rights/permission';
import type { TextKey } from '@/core/texts';
import { isOfOneStore, type Place } from '@/core/rights/user';

/** What decides over an entry. */
export interface MenuUser {
  rights: Permissions;
  scope: ScopeType;
  place: Place;
  /** The merchant runs a chain: headquarters and regions see all of its stores at once. */
  chain: boolean;
  /** Works in a region of a chain. */
  region: boolean;
  /** May use the point of sale. */
  enablePos: boolean;
  vesko: boolean;
}
type Shown = PermissionFlag | ((user: MenuUser) => boolean);
type Row = readonly [
  title: TextKey,
  route: string | ((user: MenuUser) => string),
  code_key: string,
  shown: Shown,
  key?: string,
];

/** Several stores' tables at once, or one store's. */
export const tablesRoute = ({ scope, chain, region }: Pick<MenuUser, 'scope' | 'chain' | 'region'>): string =>
  (scope === 'HEADQUARTERS' && chain) || region ? 'realTimeTableStatistics' : 'realTimeTableStatisticsDetail';

const overAll = ({ chain, scope }: MenuUser): boolean => chain && scope !== 'BRANCH';
const vesko =
  (flag: PermissionFlag) =>
  ({ rights, vesko: authorised }: MenuUser): boolean =>
    authorised && Boolean(rights[flag]);
const anyOf =
  (...flags: readonly PermissionFlag[]) =>
  ({ rights }: MenuUser): boolean =>
    flags.some((flag) => rights[flag]);

export type Rows = readonly [id: string, title: TextKey, rows: readonly Row[]][];

export const applications: Rows = [
  [
    'businessTool',
    'business_tool',
    [
      ['product_manage', 'productManage', 'PERMISSION_PRODUCT', 'productReadEnable'],
      ['kit_management', 'kitManage', 'PERMISSION_PRODUCT_KIT', 'productKitReadEnable'],
      ['门店标准商品', 'locationProductManage', 'PERMISSION_PRODUCT_LOCATION', 'locationProductReadEnable'],
      ['门店套餐商品', 'locationKitManage', 'PERMISSION_PRODUCT_KIT_LOCATION', 'locationKitProductReadEnable'],
      ['做法管理', 'methodManager', 'PERMISSION_PRODUCT_OPTION_METHOD', 'productOptionMethodReadEnable'],
      ['加料管理', 'feedManager', 'PERMISSION_PRODUCT_OPTION_ADD', 'productOptionAddReadEnable'],
      ['category_manage', 'category', 'PERMISSION_PRODUCT_TYPE', 'productTypeReadEnable'],
      [
        'location_product',
        'locationProduct',
        'PERMISSION_POS_WEB_PRODUCT',
        anyOf('posWebReadEnable', 'westoreProductReadEnable', 'platformReadEnable'),
      ],
      ['commodity_inventory', 'chainInventory', 'PERMISSION_PRODUCT_INVENTORY', 'inventoryProductReadEnable'],
      ['price_tag_print', 'priceTagPrint', 'PRICE_TAG_PRINT', isOfOneStore],
      ['auth_code_simple', 'authBarcode', 'PERMISSION_CLOUD_APP_AUTH_BARCODE', 'posAuthBarcodeReadEnable'],
      ['customer_management', 'memberManage', 'PERMISSION_CLOUD_APP_CUSTOMER_MGR', 'memberManageReadEnable'],
      [
        'queuing_for_station_calling',
        'queueCalling',
        'PERMISSION_CLOUD_APP_AUTH_CALL',
        (user) => isOfOneStore(user) && Boolean(user.rights.authCallReadEnable),
      ],
      [
        'order_for_customer',
        'orderForCustomer',
        'PERMISSION_ORDER_FOR_CUSTOMER',
        (user) => user.place !== 'LOCATIONZONE' && isOfOneStore(user) && user.enablePos,
      ],
      [
        'table_reserve',
        'reserve',
        'PERMISSION_APP_TABLE_RESERVE',
        (user) => isOfOneStore(user) && Boolean(user.rights.tableReserveEnable),
      ],
    ],
  ],
  [
    'orderManagement',
    'order_management',
    [
      ['堂食订单', 'orderAdmin', 'PERMISSION_ORDER', 'dineInOrderReadEnable', 'sitDownOrder'],
      [
        '自提外卖订单',
        'orderAdmin1',
        'PERMISSION_ORDER_SELF_AND_DELIVER',
        'pickUpOrderReadEnable',
        'pickUpDistributionOrder',
      ],
      ['三方平台订单', 'orderAdmin2', 'PERMISSION_ORDER_THIRD_PLATFORM', 'thirdOrderReadEnable', 'thirdOrder'],
      [
        '商品预约单',
        'orderAdmin3',
        'PERMISSION_ORDER_PRODUCT_RESERVE',
        'productReserveOrderReadEnable',
        'productAppointmentOrder',
      ],
      ['商城订单', 'orderAdmin4', 'PERMISSION_ORDER_SHOP', 'shopOrderReadEnable', 'productMallOrder'],
      ['买单订单', 'orderAdmin5', 'PERMISSION_ORDER_PRODUCT_SCAN_CODE', 'scanOrderReadEnable', 'scanOrder'],
      ['refund_approval', 'orderAfterSale', 'PERMISSION_ORDER@REFUND_APPROVAL', 'orderReadEnable'],
      ['order_evalution', 'orderEvaluate', 'PERMISSION_ORDER_EVALUATION', 'orderEvaluationReadEnable'],
      ['abnormal_order', 'abnormalOrder', 'PERMISSION_EXCEPTION_ORDER_ACCEPT', 'abnormalOrderReadEnable'],
    ],
  ],
  [
    'marketingActivities',
    'marketing_activities',
    [
      ['coupon_01', 'discountMain', 'PERMISSION_DISCOUNT_TICKET', 'discountTicketReadEnable'],
      ['优惠券分析', 'discountAnalyze', 'PERMISSION_DISCOUNT_TICKET@DATA', 'discountTicketDataEnable'],
      ['group_buying', 'groupBuying', 'PERMISSION_GROUP_BUYING', 'groupBuyingReadEnable'],
      ['group_dragon', 'groupReply', 'PERMISSION_GROUP_RELAY', 'groupRelayReadEnable'],
    ],
  ],
  [
    'merchantManagement',
    'merchant_management',
    [
      ['cloud_print', 'cloundPrinterList', 'CLOUND_PRINTER_LIST', isOfOneStore],
      [
        'merchant_material',
        'merchantMaterial',
        'PERMISSION_CLOUD_APP_MERCHANT_MATERIAL',
        ({ place, rights }) => place !== 'LOCATIONZONE' && Boolean(rights.merchantMaterialReadEnable),
      ],
      ['account_management', 'accountManagement', 'PERMISSION_SETTING_ACCOUNT', 'accountReadEnable'],
      [
        'store_manage',
        (user) => (overAll(user) ? 'storeManage' : 'storeDetail'),
        'PERMISSION_SETTING_LOCATION',
        'locationReadEnable',
      ],
      [
        'station_manage',
        (user) => (overAll(user) ? 'stationManage' : 'areaStationList'),
        'PERMISSION_SETTING_SHIPPING_TABLE',
        'stationReadEnableNew',
      ],
    ],
  ],
  [
    'financialCenter',
    'financial_center',
    [
      [
        'settle_order',
        'settleOrder',
        'PERMISSION_FRANCHISE_DISTRIBUTION_LOCATION_SETTLEMENT_FORM',
        'settlementOrderQueryEnable',
      ],
      [
        'withdrawal_records',
        'withdrawalRecords',
        'PERMISSION_FRANCHISE_DISTRIBUTION_WITHDRAWAL_RECORD',
        'withdrawalRecordsQueryEnable',
      ],
      [
        'payment_records',
        'paymentRecords',
        'PERMISSION_FRANCHISE_DISTRIBUTION_PAYMENT_RECORD',
        'paymentRecordsQueryEnable',
      ],
      [
        'fund_account',
        'fundAccount',
        'PERMISSION_FRANCHISE_DISTRIBUTION_FINANCIAL_ENTITY',
        ({ scope, rights }) => scope !== 'ZONE' && Boolean(rights.financeAccountReadEnable),
      ],
      ['flow_detail', 'flowSummary', 'PERMISSION_FRANCHISE_COMBINE_BALANCE_FLOW', 'FlowSummaryReadEnable'],
      ['fund_flow_01', 'fundAccountFlow', 'PERMISSION_FRANCHISE_FUND_ACCOUNT_FLOW', 'financeAccountFlowReadEnable'],
      [
        'record_account_flow',
        'recordAccountFlow',
        'PERMISSION_FRANCHISE_RECORD_ACCOUNT_FLOW',
        ({ scope, rights }) => scope !== 'HEADQUARTERS' && Boolean(rights.recordAccountFlowReadEnable),
      ],
      [
        'distribution_audit',
        'distributionAudit',
        'PERMISSION_FRANCHISE_BATCH_SETTLEMENT_ORDER_CHECK',
        'distributionAuditReadEnable',
      ],
    ],
  ],
  [
    'deliveryManagement',
    'delivery_management',
    [
      [
        'vesko_add_request',
        'veskoBranchReplenishment',
        'PERMISSION_VESKO_REQUEST_ORDER@EDIT',
        vesko('requestOrderEditEnable'),
      ],
      ['vesko_request', 'veskoRequestOrder', 'PERMISSION_VESKO_REQUEST_ORDER', vesko('requestOrderReadEnable')],
      [
        'vesko_add_transfer_out',
        'veskoAddTransferOutOrder',
        'PERMISSION_VESKO_TRANSFER_OUT_ORDER@EDIT',
        vesko('transferOutOrderEditEnable'),
      ],
      [
        'vesko_transfer_out',
        'veskoTransferOutOrder',
        'PERMISSION_VESKO_TRANSFER_OUT_ORDER',
        vesko('transferOutOrderReadEnable'),
      ],
      [
        'vesko_add_transfer_in',
        'veskoAddTransferInOrder',
        'PERMISSION_VESKO_TRANSFER_IN_ORDER@EDIT',
        vesko('transferInOrderEditEnable'),
      ],
      [
        'vesko_transfer_in',
        'veskoTransferInOrder',
        'PERMISSION_VESKO_TRANSFER_IN_ORDER',
        vesko('transferInOrderReadEnable'),
      ],
      [
        'vesko_internal_apply',
        'veskoInternalApply',
        'PERMISSION_VESKO_INNER_APPLY_ORDER',
        vesko('innerApplyOrderReadEnable'),
      ],
      ['新增要货单', 'addProductOrder', 'PERMISSION_CHAIN_REQUEST_ORDER@EDIT', 'requestOrderEditEnable'],
      ['menu_product_order', 'productOrder', 'PERMISSION_CHAIN_REQUEST_ORDER', 'requestOrderReadEnable'],
      ['新增调出单', 'addTransferOutOrder', 'PERMISSION_CHAIN_TRANSFER_OUT_ORDER@EDIT', 'transferOutOrderEditEnable'],
      [
        'menu_transfer_out_order',
        'transferOutOrder',
        'PERMISSION_CHAIN_TRANSFER_OUT_ORDER',
        'transferOutOrderReadEnable',
      ],
      ['新增调入单', 'addTransferInOrder', 'PERMISSION_CHAIN_TRANSFER_IN_ORDER@EDIT', 'transferInOrderEditEnable'],
      ['menu_transfer_in_order', 'transferInOrder', 'PERMISSION_CHAIN_TRANSFER_IN_ORDER', 'transferInOrderReadEnable'],
      ['新增申请单', 'addInternalApply', 'PERMISSION_CHAIN_INNER_APPLY_ORDER@EDIT', 'innerApplyOrderEditEnable'],
      ['menu_internal_apply_order', 'internalApply', 'PERMISSION_CHAIN_INNER_APPLY_ORDER', 'innerApplyOrderReadEnable'],
      [
        'request_order_template',
        'requestOrderTemplate',
        'PERMISSION_CHAIN_REQUEST_ORDER_TEMPLATE',
        'requestOrderTemplateReadEnable',
      ],
    ],
  ],
  [
    'procurementManagement',
    'procurement_management',
    [
      ['menu_purchase_order', 'purchaseOrder', 'PERMISSION_CHAIN_PURCHASE_ORDER', 'purchaseOrderReadEnable'],
      ['menu_receive_order', 'receiveOrder', 'PERMISSION_CHAIN_RECEIVE_ORDER', 'receiveOrderReadEnable'],
      ['menu_return_order', 'returnOrder', 'PERMISSION_CHAIN_RETURN_ORDER', 'returnOrderReadEnable'],
    ],
  ],
  [
    'productionManagement',
    'production_management',
    [
      [
        'menu_produce_storage_order',
        'productionStorage',
        'PERMISSION_CHAIN_PRODUCTION_STORAGE',
        'prodctionStorageReadEnable',
      ],
      [
        'menu_location_process_order',
        'locationProcessOrder',
        'PERMISSION_CHAIN_LOCATION_PROCESS_ORDER',
        'locationProcessOrderReadEnable',
      ],
      [
        'menu_material_order',
        'productionProcess',
        'PERMISSION_CHAIN_PRODUCTION_PROCESS',
        'productionProcessReadEnable',
      ],
      ['production_task_order', 'productionTaskCenter', 'PERMISSION_CHAIN_PRODUCTION_TASK', 'productionTaskReadEnable'],
      ['menu_plan_order', 'processPlanOrder', 'PERMISSION_CHAIN_PROCESS_PLAN_ORDER', 'processPlanOrderReadEnable'],
      ['label_print', 'labelPrinting', 'PERMISSION_LABEL_PRINTING', 'labelPrintingReadEnable'],
    ],
  ],
  [
    'inventoryManagement',
    'inventory_management',
    [
      ['新增盘点单', 'addCheckOrder', 'PERMISSION_CHAIN_CHECK_ORDER@EDIT', 'checkOrderEditEnable'],
      ['menu_check_order', 'checkOrder', 'PERMISSION_CHAIN_CHECK_ORDER', 'checkOrderReadEnable'],
      ['新增调整单', 'addAdjustmentOrder', 'PERMISSION_CHAIN_REQUEST_ADJUSTMENT@EDIT', 'requestAdjustmentEditEnable'],
      ['menu_adjustment_order', 'adjustOrder', 'PERMISSION_CHAIN_REQUEST_ADJUSTMENT', 'requestAdjustmentReadEnable'],
      [
        'menu_stock_transfer',
        'stockTransferOrder',
        'PERMISSION_CHAIN_STOCK_TRANSFER_ORDER',
        'stockTransferOrderReadEnable',
      ],
      ['menu_loss_order', 'productLossOrder', 'PERMISSION_CHAIN_PRODUCT_LOSS_ORDER', 'productLossOrderReadEnable'],
    ],
  ],
  [
    'fileManagement',
    'file_management',
    [
      ['menu_supplier', 'supplier', 'PERMISSION_CHAIN_SUPPLIER', 'supplierReadEnable'],
      ['menu_product_document', 'document', 'PERMISSION_CHAIN_DOCUMENT', 'documentReadEnable'],
    ],
  ],
  [
    'settingsManagement',
    'supply_chain_setup',
    [['chain_stock_setting', 'supplySettings', 'PERMISSION_CHAIN_SETTINGS', 'settingsReadEnable']],
  ],
];

export const reports: Rows = [
  [
    'businessReports',
    '营业报表',
    [
      ['business_overview', 'businessVerview', 'PERMISSION_ANALYZE_BUSINESS_OVERVIEW', 'analyzeOverviewAnalysis'],
      [
        'business_statistics',
        'businessAnalysis',
        'PERMISSION_CLOUD_APP_ANALYZE_BUSINESS_ANALYSIS',
        'analyzeBusinessAnalysis',
      ],
      [
        'channel_business_statistics',
        'channelBusinessStatistics',
        'PERMISSION_ANALYZE_ORDER_BUSINESS_REPORT_ANALYSIS',
        'channelBusinessStatisticsReadEnable',
      ],
      ['实时桌台', tablesRoute, 'PERMISSION_CLOUD_APP_TABLE_REAL_TIME', 'cloudAppTableRealTime'],
      [
        'dining_area_statistics',
        'tableBusinessStatistics',
        'PERMISSION_CLOUD_APP_DINING_AREA_TABLE_SUMMARY',
        'tableBusinessStatisticsReadEnable',
      ],
      [
        'dining_period_statistics',
        'sessionBusinessStatistics',
        'PERMISSION_CLOUD_APP_DINING_TIME_RANGE_BUSINESS_SUMMARY',
        'sessionBusinessStatisticsReadEnable',
      ],
    ],
  ],
  [
    'financialReports',
    '财务报表',
    [
      [
        'receipt_statistics',
        'reconciliation',
        'PERMISSION_CLOUD_APP_ANALYZE_BUSINESS_RECEIPT',
        'businessReceiptReadEnable',
      ],
      [
        'handover_statistics',
        'handoverStatistics',
        'PERMISSION_ANALYZE_SHIFT_HANDOVER_STATISTICS',
        'handoverStatisticsReadEnable',
      ],
      [
        'cashier_statistics',
        'cashierStatistics',
        'PERMISSION_ANALYZE_CASHIER_STATISTICS',
        'casherStatisticsReadEnable',
      ],
      ['商品成本毛利', 'productCostGross', 'PERMISSION_CLOUD_APP_PRODUCT_COST_GROSS', 'productCostGrossReadEnable'],
      [
        'sensitive_operation_statistics',
        'sensitiveOperationStatistics',
        'PERMISSION_ANALYZE_SENSITIVE_OPERATION',
        'sensitiveOperationStatisticsReadEnable',
      ],
      [
        'payment_flow',
        'paymentFlow',
        'PERMISSION_MERCHANT_PAY_RECORD',
        anyOf('requestpaymentReadEnable', 'requestplatformReadEnable'),
      ],
    ],
  ],
  [
    'chainReporsts',
    '供应链报表',
    [
      [
        'arrival_analysis',
        'veskoArrivalRateAnalysis',
        'PERMISSION_CLOUD_APP_ANALYZE_ARRIVAL_RATE_ANALYSIS',
        vesko('arrivalRateReadEnable'),
      ],
      [
        'delivery_analysis',
        'deliveryAnalysis',
        'PERMISSION_ANALYZE_CHAINSTATISTICS_DISTRIBUTION',
        vesko('distributionReadEnable'),
      ],
      ['inventory_goods_query', 'stockQueryAnalysis', 'PERMISSION_STOCK_PRODUCT_STOCK', 'goodsInventoryReadEnable'],
      [
        'inventory_in_out_detail',
        'stockInOutAnalysis',
        'PERMISSION_FILES_PRODUCT_IN_OUT_DETAIL',
        'stockInOutAnalysisReadEnable',
      ],
      [
        'stock_change_statistics',
        'stockChangeAnalysis',
        'PERMISSION_STOCK_STATISTICS_OF_CHANGE',
        'stockChangeAnalysisReadEnable',
      ],
      ['配送跟踪', 'transferTrack', 'PERMISSION_TRANSFER_TRACK', 'transferTrackReadEnable'],
    ],
  ],
];

const reportCodes = new Set(reports.flatMap(([, , rows]) => rows.map(([, , code]) => code)));
/** Whether a saved shortcut is one of the reports, also for somebody who may not see it. */
export const isReport = (code: string): boolean => reportCodes.has(code);
