import { createContext, type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { getLanguage, t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import { CopyButton } from '../buttons/CopyButton';

/** For the labels of read-only rows: wide enough for each English word. */
export const LABEL_WIDTH = scaleSize(getLanguage() === 'en' ? 92 : 97);

/** Set by lists: the labels on their cards end with a colon, those of a record's own page don't. */
export const InList = createContext(false);

interface DetailRowProps {
  label: TextKey;
  value?: string;
  lines?: number;
  /** In place of the value, where it is more than a text. */
  children?: ReactNode;
}
/** A label and its value, which can't be changed. */
export function DetailRow({ label, value, lines = 2, children }: DetailRowProps) {
  const inList = useContext(InList);
  return (
    <View style={[styles.row, children !== undefined && styles.centred]}>
      <Text size="xs" color="grey" style={styles.label}>
        {inList ? `${t(label)}:` : t(label)}
      </Text>
      {children ?? (
        <Text numberOfLines={lines} size="xs" color="dark" style={styles.value}>
          {value || '-'}
        </Text>
      )}
    </View>
  );
}
/** A number that is often needed elsewhere, with a button to copy it. */
export const CopyRow = ({ label, value = '' }: { label: TextKey; value?: string }) => (
  <DetailRow label={label}>
    <Text size="xs" color="dark" style={styles.value}>
      {value || '-'}
    </Text>
    {value !== '' && <CopyButton value={value} />}
  </DetailRow>
);
const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingVertical: scaleSize(5), gap: 8 },
  centred: { alignItems: 'center' },
  label: { width: LABEL_WIDTH, flexShrink: 0 },
  value: { flex: 1, minWidth: 0 },
});
