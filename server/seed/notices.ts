// What the chain's people were told lately.
import { formatDate, MOMENT } from '../../src/core/dates/values';
import type { NewsType, Notice } from '../../src/pages/start/messages/api';

const told: readonly [type: NewsType, title: string, text: string, hoursAgo: number][] = [
  ['CHAIN', '要货单审核通知', '要货单 YH202612220001 已审核\n发货仓库：配送中心\n预计到货：2026-12-23', 2],
  ['CHAIN', '库存预警通知', '低于安全库存的物品：3\n请及时要货', 26],
  ['OPERATE', '订单评价通知', '订单号：20261222001，味道很好，下次还来\n评分：5\n下单时间：2026-12-22 12:30', 3],
  ['OPERATE', '退款申请通知', '订单号：20261221019，客户申请退款\n退款金额：38.00', 30],
  ['SYSTEM', '版本更新通知', '应用已更新\\n新增拖动排序', 50],
  ['ANNOUNCEMENT', '系统维护公告', '系统将于周日 02:00 至 04:00 维护\n期间暂停下单', 75],
];
export const notices = (): Notice[] =>
  told.map(([notice_type, notice_title, text, hoursAgo], at) => ({
    id: String(9001 + at),
    notice_type,
    notice_title,
    content: JSON.stringify(text),
    created_at: formatDate(new Date(Date.now() - hoursAgo * 3_600_000), MOMENT),
    read_is: hoursAgo > 40,
  }));
