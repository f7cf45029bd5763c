import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { Replies } from '@/core/server/played';
import { go, press, visit } from '../stage/app';
import type { DocumentKind, Line } from '../kind';
import { warehouseRow } from '../ready';
import { type Sample, sample, sampleLine } from '../stage/sample';

const waiting = {
  id: '5',
  order_no: 'N5',
  state_code: 10,
  location_id: '7',
  details: [sampleLine('苹果', '2', '1.5')],
};
const show = (route: string, parameters: object, replies: Replies = {}, kind: DocumentKind<Sample, Line> = sample) =>
  visit(kind, route, parameters, { replies: { 'samples/5.json': { data: waiting }, ...replies } });

const [asks, goes] = ['修改尚未保存，确定离开？', '首页'];
const remark = async () => fireEvent.changeText(await screen.findByLabelText('备注说明'), '急');
const more = () => press('增加苹果');
const strict = { ...sample, page: { ...sample.page, leave: { asksForLines: true } } };
test.each<[string, string, change: () => Promise<void>, kind: typeof sample, id?: string]>([
  ['after nothing', goes, async () => undefined, sample, '5'],
  ['after a remark', asks, remark, sample, '5'],
  ['after a count, which its draft keeps', goes, more, sample, '5'],
  ['after a count, of a kind that asks for it', asks, more, strict, '5'],
  ['when it is new: its first page asks', goes, remark, sample, undefined],
])('a document is left %s: %s', async (_, then, change, kind, id) => {
  await show(sample.routes.page, { id }, {}, kind);
  await change();
  await press('返回');
  await screen.findByText(then);
});

test('what was given up does not come back', async () => {
  await show(sample.routes.page, { id: '5' });
  await remark();
  await more();
  await press('返回');
  await screen.findByText(asks);
  await press('确定');
  await screen.findByText(goes);
  go(sample.routes.page, { id: '5' });
  await screen.findByText(/^商品明细/);
  expect([screen.queryByDisplayValue('急'), screen.queryByDisplayValue('3')]).toEqual([null, null]);
  screen.getByDisplayValue('2');
});

test.each([
  ['is gone from this store', { data: [] }, '请选择业务员'],
  ['stays while nobody can tell', { status: 500 }, '陈工'],
])('a salesperson %s', async (_, staff, shown) => {
  const order = { ...waiting, salesman_staff_id: 'u1', salesman_staff_name: '陈工' };
  const server = await show(
    sample.routes.page,
    { id: '5' },
    { 'samples/5.json': { data: order }, 'staffs.json': staff },
  );
  await waitFor(() => expect(server).toHaveLength(2));
  await screen.findByText(shown);
});

test('a new document begins with the default warehouse of its store', async () => {
  const data = [
    { storehouse_num: 1, storehouse_name: '冷库' },
    { storehouse_num: 2, storehouse_name: '常温仓', default_storehouse: true },
  ];
  await show(sample.routes.add, {}, { 'storehouses.json': { data } });
  await screen.findByText('常温仓');
});

test.each([
  ['unknown', {}, { status: 500 }, '-', '价格加载失败，商品未添加，请重试'],
  [
    'known',
    { base_unit_price: '2' },
    { data: [{ product_variant_id: 'B', location_id: '7', base_unit_amount: '9' }] },
    '9 个',
    '首页',
  ],
])('goods with price and stock %s', async (_, price, amounts, stock, then) => {
  const codes = { item_code: '01', barcode: '690', multi_bar_code: '691' };
  const pear = {
    id: 'B',
    title: '梨',
    ...codes,
    ...price,
    product_variant_psi: { base_unit: '个', item_type_name: '水果' },
  };
  await show(
    sample.lines.routes.line,
    { id: '5', variant: 'B' },
    {
      'products/variants.json': { data: [pear] },
      'inventory_levels/variant_amount.json': amounts,
    },
  );
  await press('增加数量');
  await screen.findByText(stock);
  await press('确定');
  await screen.findByText(then);
});

const shelf = { ...warehouseRow<Sample>('receive_warehouse', '', 'location_id'), required: true } as const;
const { form: _, ...rest } = sample;
const onOnePage = {
  ...rest,
  routes: { ...sample.routes, add: undefined },
  page: { ...sample.page, rows: [shelf] },
};
test.each([
  ['wait for the header that stands on their page', {}, '请选择收货仓库'],
  ['follow once it is filled', { storehouse_num: 1, storehouse_name: '冷库' }, '选择商品'],
])('goods %s', async (_name, header, then) => {
  const order = { ...waiting, ...header };
  await show(sample.routes.page, { id: '5' }, { 'samples/5.json': { data: order } }, onOnePage);
  await press('＋ 添加商品');
  expect(await screen.findAllByText(then)).not.toEqual([]);
});
