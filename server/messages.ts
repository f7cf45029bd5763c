import {
  getAllNewsV2,
  getNewsDetails,
  getOmsAccountMessageAlert,
  getOrderIdByNo,
  getTypeNewsV2,
  type NewsType,
  type Notice,
} from '../src/pages/messages/api';
import { getOrderJumpType } from '../src/core/api/orders';
import { on } from './answer';
import { records } from './world';

const TYPES: readonly NewsType[] = ['ANNOUNCEMENT', 'SYSTEM', 'CHAIN', 'OPERATE'];
const told: readonly [type: NewsType, title: string, text: string, hoursAgo: number][] = [
  ['CHAIN', '要货单审核通知', '要货单 YH202612220001 已审核\n发货仓库：配送中心\n预计到货：2026-12-23', 2],
  ['CHAIN', '库存预警通知', '低于安全库存的物品：3\n请及时要货', 26],
  ['OPERATE', '订单评价通知', '订单号：20261222001，味道很好，下次还来\n评分：5\n下单时间：2026-12-22 12:30', 3],
  ['OPERATE', '退款申请通知', '订单号：20261221019，客户申请退款\n退款金额：38.00', 30],
  ['SYSTEM', '版本更新通知', '应用已更新\\n新增拖动排序', 50],
  ['ANNOUNCEMENT', '系统维护公告', '系统将于周日 02:00 至 04:00 维护\n期间暂停下单', 75],
];
const timeOf = (hoursAgo: number): string => {
  const time = new Date(Date.now() - hoursAgo * 3_600_000 + 8 * 3_600_000); // the chain's clock, not the server's
  return time.toISOString().slice(0, 19).replace('T', ' ');
};
const notices = records(() =>
  told.map(([notice_type, notice_title, text, hoursAgo], at): Notice => ({
    id: String(9001 + at),
    notice_type,
    notice_title,
    content: JSON.stringify(text),
    created_at: timeOf(hoursAgo),
    read_is: hoursAgo > 40,
  })),
);
const between = ({ created_at_min, created_at_max }: { created_at_min: string; created_at_max: string }): Notice[] =>
  notices()
    .filter(({ created_at: at }) => at >= created_at_min && at <= created_at_max)
    .toSorted((a, b) => b.created_at.localeCompare(a.created_at));

on(getAllNewsV2, (query) =>
  TYPES.map((notice_type) => {
    const notice_list = between(query).filter((notice) => notice.notice_type === notice_type);
    return { notice_type, notice_list, unread_count: notice_list.filter(({ read_is }) => !read_is).length };
  }),
);
on(getTypeNewsV2, (query) =>
  between(query).filter(({ notice_type }) => !query.notice_type || notice_type === query.notice_type),
);
/** Whoever opens a notice has read it. */
on(getNewsDetails, ({ id }) => {
  const notice = notices().find((one) => one.id === id);
  if (notice) notice.read_is = true;
  return notice ?? null;
});
on(getOrderIdByNo, ({ query_name }) => (query_name.startsWith('2026') ? `o${query_name}` : null));
on(getOrderJumpType, () => ({ order_list_type: 'FULFILLMENT_DINNER' }));
on(getOmsAccountMessageAlert, () => []);
