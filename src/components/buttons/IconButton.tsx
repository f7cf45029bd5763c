import { StyleSheet, View } from 'react-native';
import { Icon, type IconName, Touchable } from '@/kit';
import { dark_color, disable_color, error_color, primary_color } from '@/kit/colors';

interface IconButtonProps {
  icon: IconName;
  /** The action. */
  label: string;
  off?: boolean;
  /** Marked by a dot: something is set, such as a filter. */
  on?: boolean;
  onPress(): void;
}
/** An action in a header. */
export const IconButton = ({ icon, label, off = false, on = false, onPress }: IconButtonProps) => (
  <Touchable aria-label={label} disabled={off} onPress={onPress} style={styles.icon}>
    <Icon name={icon} size={22} color={off ? disable_color : on ? primary_color : dark_color} />
    {on && <View style={styles.mark} />}
  </Touchable>
);
const styles = StyleSheet.create({
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  mark: {
    position: 'absolute',
    right: 10,
    top: 10,
    width: 7,
    height: 7,
    borderRadius: 4,
    backgroundColor: error_color,
  },
});
