import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from '@/kit';
import { scaleSize } from '@/kit/units';

const styles = StyleSheet.create({
  tip: {
    flexDirection: 'row',
    gap: 8,
    paddingVertical: scaleSize(9),
    paddingHorizontal: scaleSize(15),
    backgroundColor: '#FFF7E2',
  },
});

/** A notice over the whole width. */
export const AlertTip = memo(function AlertTip({ content }: { content: ReactNode }) {
  return (
    <View role="note" style={styles.tip}>
      <Icon name="info-circle" color="#A34E00" />
      <Text size="xs" color="alert" style={{ flex: 1 }}>
        {content}
      </Text>
    </View>
  );
});
