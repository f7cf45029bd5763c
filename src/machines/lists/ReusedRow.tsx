import { type ReactNode, useState } from 'react';
import { View } from 'react-native';

/**
 * The row of a record that has gone, or is out of sight, is reused for another one. Where a finger or the focus has been, the
 * content is made anew: otherwise the next key would change the other record, and a late tap press its button.
 */
export function ReusedRow({ record, children }: { record: string; children: ReactNode }) {
  /** The record that was touched here, or had the focus. */
  const [touched, setTouched] = useState<string>();
  const [round, setRound] = useState(0);
  if (touched !== undefined && touched !== record) {
    setTouched(undefined);
    setRound(round + 1);
  }
  const touch = () => setTouched(record);
  return (
    <View key={round} onTouchStart={touch} onFocus={touch}>
      {children}
    </View>
  );
}
