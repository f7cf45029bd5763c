import { StyleSheet, View } from 'react-native';
import { GoodsPicture } from '@/components/blocks/GoodsPicture';
import { Money, moneyText, timesText } from '@/components/figures';
import { shownQty, unitOf, type Weighing } from '@/machines/selling/weighing';
import { isPositive } from '@/core/numbers';
import type { CartLine } from '@/core/records/sale';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { error_color, warning_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import { dishText, unitPrice } from './dishes';

const Tag = ({ text, color }: { text: string; color: string }) => (
  <View style={[look.tag, { borderColor: color }]}>
    <Text size="xxs" color={color}>
      {text}
    </Text>
  </View>
);
/** A chosen dish, as it is about to be sent. */
export function DishRow({ line, weighing }: { line: CartLine; weighing?: Weighing }) {
  const text = dishText(line);
  return (
    <View style={look.row}>
      <GoodsPicture size={70} image={line.image_src ? { src: line.image_src } : undefined} />
      <View style={look.about}>
        <View style={look.title}>
          <Text numberOfLines={3} size="sm" color="dark" fontWeight="500" style={{ flexShrink: 1 }}>
            {line.product_title}
          </Text>
          {line.gift_is && <Tag text={t('gift_tag')} color={error_color} />}
          {line.call_status === 'CALLING' && <Tag text={t('wait_call')} color={warning_color} />}
        </View>
        {[text, line.memo].map(
          (one, at) =>
            Boolean(one) && (
              <Text key={at} size="xxs" color="light_gray">
                {one}
              </Text>
            ),
        )}
        <View style={look.foot}>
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
const look = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', gap: scaleSize(10) },
  about: { flex: 1, minWidth: 0 },
  title: { flexDirection: 'row', alignItems: 'flex-start', gap: scaleSize(6) },
  tag: { flexShrink: 0, marginTop: 2, paddingHorizontal: 4, borderWidth: 1, borderRadius: scaleSize(4) },
  foot: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between', gap: scaleSize(8) },
});
