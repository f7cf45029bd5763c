import { fireEvent, render, screen } from '@testing-library/react-native';
import { ProductVariantListViewItem } from './ProductVariantListView';

test('goods that can only be read keep their quantity, whatever is pressed', () => {
  const onChange = jest.fn();
  const row = { product_id: 'p1', product_variant_id: 'v1', product_title: '菠菜' };
  const picked = [{ ...row, product_variant_qty: '3' }];
  render(
    <ProductVariantListViewItem
      viewItem={row}
      selectedProductList={picked}
      onChange={onChange}
      isReadOnly
      isChangeQty
    />,
  );
  for (const label of ['增加菠菜', '减少菠菜']) fireEvent.press(screen.getByLabelText(label));
  expect(onChange).not.toHaveBeenCalled();
});
