import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { color } from '@/kit/parts';
import { scaleFont, scaleSize } from '@/kit/units';

const look = StyleSheet.create({
  card: { padding: scaleSize(15), marginBottom: scaleSize(10), borderRadius: scaleSize(10), backgroundColor: '#fff' },
  head: { minHeight: scaleSize(25), flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: scaleSize(10) },
  title: { flex: 1, fontSize: scaleFont(16), fontWeight: '500', color: color.dark },
});
/** A white card with a title and what belongs to it alone at its right end. */
export const Card = ({ title, right, children }: { title: string; right?: ReactNode; children: ReactNode }) => (
  <View style={look.card}>
    <View style={look.head}>
      <Text role="heading" style={look.title}>
        {title}
      </Text>
      {right}
    </View>
    {children}
  </View>
);
