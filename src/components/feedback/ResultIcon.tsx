import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '@/kit';
import { primary_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

/** The sign on pages that show the result of a step. */
export const ResultIcon = ({ icon = 'check', ground = primary_color }: { icon?: IconName; ground?: string }) => (
  <View aria-hidden style={[styles, { backgroundColor: ground }]}>
    <Icon name={icon} size={32} color={white_color} weight={2.5} />
  </View>
);
const { look: styles } = StyleSheet.create({
  look: {
    width: scaleSize(60),
    height: scaleSize(60),
    borderRadius: scaleSize(30),
    alignItems: 'center',
    justifyContent: 'center',
  },
});
