import { act, render } from '@testing-library/react-native';
import type React from 'react';
import { memo } from 'react';
import type { Line } from '../kind';
import { openDocuments } from '../open/open';
import { PageLines, type RowProps } from './PageLines';
import type { PurchaseLine, PurchaseOrder } from '@/pages/purchasing/api';
import { purchaseOrder } from '@/pages/purchasing/purchaseOrder';
import type { User } from '@/core/rights/user';

jest.mock('@/components/lists/List', () => {
  const { cloneElement } = jest.requireActual<typeof React>('react');
  return {
    List: ({ data, draw }: { data: Line[]; draw: (line: Line) => React.ReactElement<object> }) =>
      data.map((line) => cloneElement(draw(line), { key: line.product_variant_id })),
  };
});
test('typing in one of a thousand lines redraws that line, and a 0 on the way to 0.5 keeps it', () => {
  const user = { locationId: '7', locationName: '' } as User;
  const purchase_order_detail_list = Array.from({ length: 1000 }, (_, i): PurchaseLine => ({
    product_id: `${i}`,
    product_variant_id: `${i}`,
    product_title: '',
    use_unit: '个',
    base_unit: '个',
    use_unit_qty: '1',
    use_unit_rate: '1',
    base_unit_price: '2',
    base_unit_qty: '0',
    use_unit_price: '0',
    detail_money: '2',
    gift_is: false,
  }));
  const open = openDocuments<PurchaseOrder>(purchaseOrder, {
    write: () => undefined,
    drop: () => undefined,
    flush: async () => undefined,
  }).open({ ...purchaseOrder.create(user, new Date()), purchase_order_detail_list });
  const drawn: RowProps<PurchaseLine>[] = [];
  const row = (props: RowProps<PurchaseLine>) => {
    drawn.push(props);
    return null;
  };
  render(
    <PageLines
      kind={purchaseOrder}
      open={open}
      search=""
      row={memo(row)}
      hidden={false}
      editable
      onOpen={() => undefined}
    />,
  );
  const rows = drawn.splice(0);
  expect(rows).toHaveLength(1000);
  const [middle] = rows.slice(500);
  for (const count of ['0', '0.5']) act(() => middle?.onType(middle.line, count));
  expect(drawn.map((props) => [props.line.product_variant_id, props.typed, props.line.detail_money])).toEqual([
    ['500', '0', '2'],
    ['500', '0.5', '1'],
  ]);
  act(() => middle?.onDone(middle.line, '0'));
  expect(open.get().values.purchase_order_detail_list).toHaveLength(999);
});
