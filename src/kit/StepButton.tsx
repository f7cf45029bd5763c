import { StyleSheet } from 'react-native';
import { dark_color, disable_color, white_color } from './colors';
import { Icon } from './Icon';
import { Touchable } from './Touchable';
import { scaleSize } from './units';

const size = scaleSize(26);
const slop = Math.max(0, (44 - size) / 2);
const styles = StyleSheet.create({
  box: {
    width: size,
    height: size,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.2,
    borderColor: '#ECECECFF',
    borderRadius: scaleSize(4),
    backgroundColor: white_color,
    userSelect: 'none', // two quick clicks would mark the page's text
  },
});
interface StepButtonProps {
  sign: 'plus' | 'minus';
  label: string;
  dimmed?: boolean;
  disabled?: boolean;
  onPress: () => void;
}
export const StepButton = ({ sign, label, dimmed = false, disabled, onPress }: StepButtonProps) => (
  <Touchable
    aria-label={label}
    disabled={disabled}
    hitSlop={{ top: slop, bottom: slop, left: sign === 'minus' ? slop : 4, right: sign === 'plus' ? slop : 4 }}
    onPress={onPress}
    style={styles.box}
  >
    <Icon name={sign} size={14} weight={2} color={dimmed || disabled ? disable_color : dark_color} />
  </Touchable>
);
