import { StyleSheet, View } from 'react-native';
import { Tag, type TagProps } from '@/components/badges/Tag';
import { Chevron, Text, Touchable } from '@/kit';
import { divider_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: scaleSize(54),
    marginHorizontal: scaleSize(15),
    borderBottomWidth: 1,
    borderColor: divider_color,
  },
  name: { maxWidth: '75%', flexShrink: 1 },
});
/** A merchant or a place of work. */
export const Row = ({ name, tags, onPress }: { name: string; tags: readonly TagProps[]; onPress: () => void }) => (
  <Touchable style={styles.row} onPress={onPress}>
    <Text size="xs" color="dark" fontWeight="500" numberOfLines={1} style={styles.name}>
      {name}
    </Text>
    {tags.map((tag) => (
      <Tag key={tag.text} {...tag} />
    ))}
    <View style={{ flex: 1 }} />
    <Chevron />
  </Touchable>
);
