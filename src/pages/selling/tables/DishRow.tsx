import { StyleSheet, View } from 'react-native';
import { Money, moneyText, timesText } from '@/components/figures';
import { GoodsPicture } from '@/components/products/GoodsPicture';
import { isPositive } from '@/core/numbers';
import type { CartLine } from '@/core/types/sale';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import { shownQty, unitOf, type Weighing } from '@/machines/selling/weighing';
import { dishText, unitPrice } from './dishes';
import { CartTags } from './DishTags';

/** A chosen dish, as it is about to be sent. */
export function DishRow({ line, weighing }: { line: CartLine; weighing?: Weighing }) {
  const text = dishText(line);
  return (
    <View style={styles.row}>
      <GoodsPicture size={70} image={line.image_src ? { src: line.image_src } : undefined} />
      <View style={styles.about}>
        <Text numberOfLines={3} size="sm" color="dark" fontWeight="500">
          {line.product_title}
        </Text>
        {[text, line.memo].map(
          (one, index) =>
            Boolean(one) && (
              <Text key={index} size="xxs" color="light_gray">
                {one}
              </Text>
            ),
        )}
        <CartTags line={line} />
        <View style={styles.foot}>
          <Money size="md" fontWeight="500">
            {moneyText(unitPrice(line, weighing))}
            {isPositive(line.property_price) && (
              <Text size="xxs" color="light_gray">
                ({moneyText(line.property_price ?? '')})
              </Text>
            )}
          </Money>
          <Text size="xs" color="grey">
            {timesText(shownQty(line, weighing))} {unitOf(line, weighing)}
          </Text>
        </View>
      </View>
    </View>
  );
}
const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', gap: scaleSize(10) },
  about: { flex: 1, minWidth: 0, gap: 2 },
  foot: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: scaleSize(8) },
});
