import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { scaleSize } from './units';

const size = scaleSize(3);
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: scaleSize(5) },
  dot: { width: size, height: size, borderRadius: size },
});
/** "More": three dots in a row. */
export const Dots = ({
  color,
  style,
  dotStyle,
}: {
  color: string;
  style?: StyleProp<ViewStyle>;
  dotStyle?: StyleProp<ViewStyle>;
}) => (
  <View style={[styles.row, style]}>
    {[0, 1, 2].map((at) => (
      <View key={at} style={[styles.dot, { backgroundColor: color }, dotStyle]} />
    ))}
  </View>
);
