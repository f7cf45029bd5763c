import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { fixed_color } from '@/kit/colors';
import type { State } from '../types';

const WAITING: State[] = [
  { code: 10, name: 'waiting_audit', colour: fixed_color.waiting },
  { code: 20, name: 'audited', colour: fixed_color.audited },
  { code: 30, name: 'canceled', colour: fixed_color.cancelled },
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
