import { StyleSheet, View, type ViewStyle } from 'react-native';
import { colorNamed, Text, type TextSize } from '@/kit';
import { scaleSize } from '@/kit/units';

interface Props {
  text: string;
  /** A name of the kit, or "#RRGGBB". */
  colour: string;
  /** The word alone, where it is the title of a card. */
  plain?: boolean;
  size?: TextSize | number;
  width?: ViewStyle['width'];
}
/** The state of an order or of its payment, on a light background of the same colour. Audits have a `StateLabel`. */
export const StateBadge = ({ text, colour, plain = false, size = 'xxs', width }: Props) => (
  <View style={[styles.tag, !plain && { paddingHorizontal: 7, backgroundColor: `${colorNamed(colour)}26`, width }]}>
    <Text size={size} color={colour} fontWeight="700">
      {text}
    </Text>
  </View>
);
const styles = StyleSheet.create({
  tag: {
    alignSelf: 'flex-start',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    minHeight: scaleSize(20),
    borderRadius: 4,
  },
});
