import { ScrollView, StyleSheet, View } from 'react-native';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

/** Above the rows of a list: figures of all that was found. */
export const Sums = ({ sums }: { sums: readonly (readonly [label: TextKey, value: string])[] }) => (
  <ScrollView horizontal showsHorizontalScrollIndicator={false} style={look.strip} contentContainerStyle={look.tiles}>
    {sums.map(([label, value]) => (
      <View key={label}>
        <Text size="xxs" color="grey">
          {t(label)}
        </Text>
        <Text size="md" color="dark" fontWeight="700">
          {value}
        </Text>
      </View>
    ))}
  </ScrollView>
);
const look = StyleSheet.create({
  strip: { flexGrow: 0, backgroundColor: white_color },
  tiles: { paddingHorizontal: scaleSize(15), paddingVertical: scaleSize(10), gap: scaleSize(18) },
});
