import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Transition } from '@/platform/Transition';
import { Backdrop } from './Backdrop';
import { useAnnouncement } from './useAnnouncement';

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
interface Props {
  label?: string;
  /** Called by a tap outside the box; absent: nothing happens. */
  onMask?: () => void;
  style?: StyleProp<ViewStyle>;
  boxStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
}
/** A box in the middle of a dimmed app. It takes the focus, for screen readers and keyboards. */
export function DialogBox({ label, onMask, style, boxStyle, children }: Props) {
  useAnnouncement(label);
  return (
    <View style={[styles.layer, style]}>
      <Backdrop onPress={onMask} />
      <Transition effect="zoom" role="alertdialog" aria-modal aria-label={label} tabIndex={-1} style={boxStyle}>
        {children}
      </Transition>
    </View>
  );
}
