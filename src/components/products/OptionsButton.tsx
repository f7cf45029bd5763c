import { StyleSheet } from 'react-native';
import { Text, Touchable, type TouchableProps } from '@/kit';
import { primary_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { CountBadge } from '../badges/CountBadge';

interface Props extends TouchableProps {
  text: string;
  /** The name of the product: a page has several of these buttons. */
  name: string;
  /** Chosen so far. */
  count?: string | number;
}
/** In the place of a stepper, where a product has choices. */
export const OptionsButton = ({ text, name, count = 0, ...press }: Props) => (
  <Touchable {...press} aria-label={`${text} ${name}`} hitSlop={8} style={styles.button}>
    <Text size="xxs" color="primary" fontWeight="500">
      {text}
    </Text>
    {Number(count) > 0 && <CountBadge count={Number(count) > 99 ? '99+' : count} style={styles.badge} />}
  </Touchable>
);
const styles = StyleSheet.create({
  button: {
    height: scaleSize(28),
    paddingHorizontal: scaleSize(12),
    borderRadius: scaleSize(14),
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: primary_color,
  },
  badge: { top: -7, right: -5 },
});
