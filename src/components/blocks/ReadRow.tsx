import { createContext, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { getLanguage, t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';

/** For the labels of read-only rows: wide enough for each English word. */
export const LABEL_WIDTH = scaleSize(getLanguage() === 'en' ? 92 : 97);

/** Set by lists: the labels on their cards end with a colon, those of a record's own page don't. */
export const InList = createContext(false);
export function RowLabel({ label }: { label: TextKey }) {
  const inList = useContext(InList);
  return (
    <Text size="xs" color="grey" style={styles.label}>
      {inList ? `${t(label)}:` : t(label)}
    </Text>
  );
}

/** A label and its value, which can't be changed. */
export const ReadRow = ({
  row: [label, value],
  lines = 2,
}: {
  row: readonly [label: TextKey, value: string | undefined];
  lines?: number;
}) => (
  <View style={styles.row}>
    <RowLabel label={label} />
    <Text numberOfLines={lines} size="xs" color="dark" style={{ flex: 1, minWidth: 0 }}>
      {value || '-'}
    </Text>
  </View>
);
const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingVertical: scaleSize(5), gap: 8 },
  label: { width: LABEL_WIDTH, flexShrink: 0 },
});
