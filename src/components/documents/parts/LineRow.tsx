import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { GoodsPicture } from '@/components/blocks/GoodsPicture';
import { figureText, Money, moneyText } from '@/components/figures';
import { HIDDEN_TEXT } from '@/core/codes/limits';
import { isPositive } from '@/core/numbers';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import type { Line } from '../kind';
import type { RowProps } from '../page/PageLines';
import { Stepper } from './Stepper';

/** One line of a document that is written: goods, price, money, quantity, and what else was said. */
function Row({
  line,
  typed,
  wrong,
  onType,
  onDone,
  hidden,
  unpriced,
  editable,
  onOpen,
  more = [],
}: RowProps<Line> & { more?: string[] }) {
  const { product_title: title, use_unit_qty: count, use_unit, gift_use_unit_qty: gift } = line;
  const said = [
    isPositive(gift) && `${t('donate')}${figureText(gift)} ${line.gift_use_unit ?? ''}`,
    ...more,
    line.memo && `${t('remark')}：${line.memo}`,
  ].filter(Boolean);
  return (
    <View style={look.card}>
      <Pressable role="button" aria-label={title} onPress={() => onOpen(line.product_variant_id)} style={look.goods}>
        <GoodsPicture image={line.product_variant_image} />
        <View style={{ flex: 1 }}>
          <DeletedTitle line={line} lines={2} />
          {Boolean(line.product_variant_title) && line.product_variant_title !== title && (
            <Text size="xxs" color="light_gray">
              {line.product_variant_title}
            </Text>
          )}
          <Text size="xs" color="dark">
            {!unpriced && <Money>{hidden ? HIDDEN_TEXT : figureText(line.use_unit_price)}</Money>}
            <Text size="inherit" color="grey">
              {unpriced ? '' : '/'}
              {use_unit || '-'}
            </Text>
          </Text>
        </View>
      </Pressable>
      <View style={look.foot}>
        {unpriced ? (
          <View />
        ) : (
          <Money size="sm" fontWeight="700" style={{ flexShrink: 1 }}>
            {hidden ? HIDDEN_TEXT : moneyText(line.detail_money)}
          </Money>
        )}
        <Stepper
          name={title}
          value={count}
          typed={typed}
          disabled={!editable}
          onType={(now) => onType(line, now)}
          onDone={(now) => onDone(line, now)}
        />
      </View>
      {said.length > 0 && (
        <Text numberOfLines={1} size="xxs" color="light_gray" style={look.note}>
          {said.join(' · ')}
        </Text>
      )}
      {wrong !== undefined && (
        <Text role="alert" size="xxs" color="error" style={[look.note, look.wrong]}>
          {wrong}
        </Text>
      )}
    </View>
  );
}

export const LineRow = memo(Row);

/** The goods' name, marked when they have been deleted. */
export const DeletedTitle = ({ line, lines }: { line: Line; lines: number }) => (
  <Text numberOfLines={lines} size="sm" color="dark" fontWeight="500">
    {line.deleted && (
      <Text size="xxs" color="error">
        {t('deleted_mark')}{' '}
      </Text>
    )}
    {line.product_title}
  </Text>
);

export const look = StyleSheet.create({
  card: {
    marginBottom: scaleSize(10),
    marginHorizontal: scaleSize(10),
    paddingVertical: scaleSize(12),
    paddingHorizontal: scaleSize(15),
    borderRadius: scaleSize(10),
    backgroundColor: '#fff',
  },
  goods: { flexDirection: 'row', gap: scaleSize(12), alignItems: 'flex-start' },
  foot: {
    minHeight: scaleSize(36),
    paddingLeft: scaleSize(60) + scaleSize(12),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  note: {
    marginTop: scaleSize(6),
    paddingVertical: scaleSize(5),
    paddingHorizontal: scaleSize(8),
    borderRadius: scaleSize(4),
    backgroundColor: '#F9FAFC',
  },
  wrong: { backgroundColor: '#FDF3F2' },
});
