import { View } from 'react-native';
import { HIDDEN_TEXT } from '@/core/constants/limits';
import { num } from '@/core/numbers';
import { t } from '@/core/texts';
import { Text, type TextProps } from '@/kit';
import { scaleSize } from '@/kit/units';

interface ShowPriceProps extends Omit<TextProps, 'children'> {
  price?: string;
  unit?: string;
  precision?: number;
  unitColor?: string;
  unitBold?: boolean;
  hiddenMoney?: boolean;
  showMoney?: boolean;
}
/** The price of one unit, on a document's line. */
export const ShowPrice = ({
  price,
  unit,
  precision = 2,
  lineHeight = scaleSize(25),
  unitColor = '#AAAAAA',
  unitBold = true,
  hiddenMoney = false,
  showMoney = true,
  ...text
}: ShowPriceProps) => {
  const fontWeight = unitBold ? 'bold' : 'normal';
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center' }}>
      {showMoney && (
        <Text size="xs" color="#AAAAAA" fontWeight={fontWeight} lineHeight={lineHeight} numberOfLines={1} {...text}>
          {t('money_symbol')}
          {hiddenMoney ? HIDDEN_TEXT : num(price).dp(precision).toString()}/
        </Text>
      )}
      <Text
        size={text.size ?? 'xs'}
        color={unitColor}
        fontWeight={text.fontWeight ?? fontWeight}
        lineHeight={lineHeight}
      >
        {unit}
      </Text>
    </View>
  );
};
