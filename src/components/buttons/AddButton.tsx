import { StyleSheet } from 'react-native';
import { t, type TextKey } from '@/core/texts';
import { Icon, Text, Touchable } from '@/kit';
import { primary_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

const styles = StyleSheet.create({
  line: { minHeight: scaleSize(48), flexDirection: 'row', alignItems: 'center', gap: 6 },
});
/** The last line of a card, which adds to the rows above. `single`: it opens a page. */
export const AddButton = ({ label, single, onPress }: { label: TextKey; single?: boolean; onPress: () => void }) => (
  <Touchable ignoresDoubleTap={single} onPress={onPress} style={styles.line}>
    <Icon name="plus" color={primary_color} />
    <Text size="xs" color="primary">
      {t(label)}
    </Text>
  </Touchable>
);
