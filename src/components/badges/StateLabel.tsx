import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import type { State } from '../types';

const WAITING: State[] = [
  { code: 10, name: 'waiting_audit', colour: '#FFA934' },
  { code: 20, name: 'audited', colour: '#00C898' },
  { code: 30, name: 'canceled', colour: '#666666' },
];
export const stateOf = (
  { states = WAITING }: { states?: State[] },
  { state_code = 10 }: { state_code?: number },
): State | undefined => states.find(({ code }) => code === state_code);

/** A dot and a word, since not everybody can tell the colours apart. */
export const StateLabel = ({ state }: { state?: State }) =>
  state && (
    <View style={styles.state}>
      <View style={[styles.dot, { backgroundColor: state.colour }]} />
      <Text size="xs" color={state.colour} fontWeight="700">
        {t(state.name)}
      </Text>
    </View>
  );
const styles = StyleSheet.create({
  state: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 0 },
  dot: { width: 7, height: 7, borderRadius: 4 },
});
