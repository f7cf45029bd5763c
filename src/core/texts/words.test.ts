// One thing has one name, in English, too, whatever page speaks of it.
import '@/shell/featureTexts';
import { allTexts } from './index';

test.each([
  [/审核/, /audit/i, 'approval'],
  [/做法/, /method|cooking/i, 'preparation option'],
  [/^(?!.*押金).*(储值|充值)/, /deposit|stored.value/i, 'top-up'],
  [/赠金/, /\bgifts?\b(?! card)/i, 'bonus'],
  [/群接龙/, /solitaire/i, 'group order list'],
  [/批量|多选/, /bulk|^several$/i, 'batch'],
  [/手机号/, /mobile/i, 'phone number'],
  [/加工品/, /processed (item|goods)/i, 'processed product'],
  [/^(?!.*商品).*物品/, /\bproducts?\b/i, 'item'],
  [/^(?!.*物品).*商品/, /\bitems?\b/i, 'product'],
  [/客户|顾客/, /\bclient|\bbuyer/i, 'customer'],
  [/类型/, /\bkinds?\b/i, 'type'],
  [/^请?选择/, /^choose/i, 'select'],
  [/(重新|先)选择/, /\bchoose\b/i, 'select'],
  [/已选|所选|指定|选择/, /\bchosen\b/i, 'selected'],
  [/^提示$/, /notice/i, 'note'],
  [/状态/, /^state$/i, 'status'],
  [/备注/, /^remarks$/i, 'remark'],
  [/创建时间/, /^created$/i, 'created at'],
  [/消耗/, /\busage\b/i, 'consumption'],
  [/./, /’/, 'written with one apostrophe'],
  [/./, /\bcentre|cancelled|\bpickup\b/i, 'spelt in one way'],
])('%s is never %s: %s', (chinese, english) =>
  expect(Object.values(allTexts()).filter(([zh, en]) => chinese.test(zh) && english.test(en))).toEqual([]),
);
