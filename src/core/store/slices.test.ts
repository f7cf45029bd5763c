import type { CartLine } from '../records/sale';
import { store } from '.';
import { setItemSaga, replaceOrderSaga } from './carts';
import { changeVeskoTransferIn, clearAllDraftInfo } from './drafts';
import { modifyItem, removeItem, setItem, setPhoto } from './vesko';

const { dispatch, getState } = store;
test('a cart grows line by line, and is replaced in part', () => {
  const line = (id: string) => ({ id }) as CartLine;
  dispatch(replaceOrderSaga({ memo: '7' }));
  dispatch(setItemSaga(line('a')));
  dispatch(setItemSaga(undefined));
  dispatch(setItemSaga(line('b')));
  expect(getState().orderForCustomer.order).toEqual({ memo: '7', detail_list: [{ id: 'a' }, { id: 'b' }] });
  dispatch(replaceOrderSaga({ detail_list: [] }));
  expect(getState().orderForCustomer.order).toEqual({ memo: '7', detail_list: [] });
});
test('a draft changes in one member, and is cleared', () => {
  dispatch(changeVeskoTransferIn('易碎', 'memo'));
  expect(getState().vesko.transferInOrder).toMatchObject({ memo: '易碎', storehouseNum: '' });
  dispatch(clearAllDraftInfo());
  expect(getState().vesko.transferInOrder.memo).toBe('');
});
test('lines of an internal application: replaced in place, exact products, pictures only of its own lines', () => {
  for (const item_num of [1, 2, 3]) dispatch(setItem({ item_num, item_use_rate: 0.1, item_use_price: 1.1 }));
  dispatch(setItem({ item_num: 2, item_use_rate: 0.1, item_use_price: 1.1, memo: 'x' }));
  dispatch(modifyItem(2, 3));
  const before = getState().veskoInternalApply;
  dispatch(removeItem(9));
  dispatch(setPhoto({ item_num: 9, images: [{ item_num: 9 }] }));
  expect(getState().veskoInternalApply).toBe(before);
  expect(before.order.inner_order_details[1]).toMatchObject({ memo: 'x', item_qty: 0.3, item_money: 3.3 });
});
