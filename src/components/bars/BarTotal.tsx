import { View } from 'react-native';
import { Money, moneyText } from '@/components/figures';
import { Text } from '@/kit';
import { scaleFont } from '@/kit/units';
import { uncutStyle } from './BottomBar';

interface Props {
  money?: string | number;
  /** One grey line: what the amount is, or how much it is for. */
  note: string;
}
/** At the left of a bottom bar: the amount that its buttons are about. */
export const BarTotal = ({ money, note }: Props) => (
  <View style={uncutStyle}>
    <Money size={scaleFont(19)} color="error" fontWeight="700">
      {moneyText(money)}
    </Money>
    <Text size="xxs" color="light_gray">
      {note}
    </Text>
  </View>
);
