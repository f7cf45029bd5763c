import { StyleSheet, View } from 'react-native';
import { primary_color } from '@/kit/colors';

/** At the left edge of what is chosen in a column. */
export const SideIndicator = () => <View style={styles.mark} />;
const styles = StyleSheet.create({
  mark: {
    position: 'absolute',
    left: 0,
    top: '30%',
    width: 3,
    height: '40%',
    borderTopRightRadius: 2,
    borderBottomRightRadius: 2,
    backgroundColor: primary_color,
  },
});
