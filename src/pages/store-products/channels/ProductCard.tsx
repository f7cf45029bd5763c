import { StyleSheet, View } from 'react-native';
import { ActionButton } from '@/components/bars/BottomBar';
import { GoodsPicture } from '@/components/blocks/GoodsPicture';
import { figureText } from '@/components/figures';
import type { ListCard } from '@/components/lists/list';
import { isPositive } from '@/core/numbers';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Press } from '@/kit/base/Press';
import { divider_color, white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import type { StoreChannelProduct } from '../api';
import type { ChannelFilter } from './listing';
import { type At, nameOf, sellOut, shelve } from './steps';

interface Props {
  product: StoreChannelProduct;
  card: ListCard<ChannelFilter>;
  at: At;
  shelves: boolean;
  allocates: boolean;
}
/** A product of a store in one channel, with what can be done with it at once. */
export function ProductCard({ product, card, at, shelves, allocates }: Props) {
  const { product_id, active, sell_out_enable, total_option, total_inventory_available: stock } = product;
  const { press, mark, once, go } = card;
  const name = nameOf(product);
  const price = t('money_symbol') + figureText(product.variant_price_min);
  const states = [
    !active && t('off_the_shelf'),
    sell_out_enable && t('is_sold_out'),
    !isPositive(stock) && t('is_out_of_stock'),
  ].filter(Boolean);
  const button = (text: string, onPress: () => void) => (
    <ActionButton kind="quiet" text={text} onPress={onPress} style={look.button} />
  );
  return (
    <Press {...press} style={look.card}>
      <View style={look.product}>
        <GoodsPicture image={product.product_image ?? { src: product.product_image_src }} />
        <View style={{ flex: 1, gap: 2 }}>
          <View style={look.line}>
            <Text numberOfLines={2} size="sm" color="dark" fontWeight="500" style={{ flex: 1 }}>
              {name}
            </Text>
            {mark}
          </View>
          <Text size="xxs" color="grey">
            {t('stock')}
            {figureText(stock)}
          </Text>
          <View style={look.line}>
            <Text size="sm" color="dark" fontWeight="500" numberOfLines={1} style={{ flex: 1 }}>
              {total_option ? t('from_price', { price }) : price}
            </Text>
            <Text size="xxs" color="warning">
              {states.join('  ')}
            </Text>
          </View>
        </View>
      </View>
      {!mark && (shelves || allocates) && (
        <View style={look.buttons}>
          {allocates &&
            button(t('distribution'), () =>
              go.navigate('productAllocation', {
                productId: product_id,
                productName: name,
                source: at.channel.source,
              }),
            )}
          {shelves &&
            product.mode !== 'KIT' &&
            button(t(sell_out_enable && !total_option ? 'cancel_sell_out' : 'sell_out'), () =>
              once(() => sellOut(product, at)),
            )}
          {shelves && button(t(active ? 'get_off' : 'get_on'), () => once(() => shelve([product], !active, at)))}
        </View>
      )}
    </Press>
  );
}
const look = StyleSheet.create({
  card: {
    padding: scaleSize(12),
    gap: scaleSize(8),
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: divider_color,
    backgroundColor: white_color,
  },
  product: { flexDirection: 'row', gap: scaleSize(10) },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 6 },
  button: { height: scaleSize(30), minWidth: scaleSize(56), paddingHorizontal: scaleSize(6) },
});
