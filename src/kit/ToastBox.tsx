import { ActivityIndicator, Platform, StyleSheet, View } from 'react-native';
import type { ToastLook } from '@/core/overlay';
import { Transition } from '@/platform/Transition';
import { Icon, type IconName } from './Icon';
import { DefaultText } from './Text';
import { scaleSize } from './units';
import { useAnnouncement } from './useAnnouncement';

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  box: {
    alignItems: 'center',
    gap: scaleSize(10),
    minWidth: scaleSize(130),
    maxWidth: scaleSize(260),
    paddingVertical: scaleSize(18),
    paddingHorizontal: scaleSize(22),
    borderRadius: scaleSize(10),
    backgroundColor: '#0F131AE6',
  },
});
const glyphs: Record<Exclude<ToastLook['kind'], 'loading'>, IconName> = {
  success: 'check-circle',
  fail: 'close-circle',
  info: 'info-circle',
  warning: 'alert-circle',
  offline: 'offline',
};
/** A result that needs no answer. */
export function ToastBox({ kind, text }: ToastLook) {
  useAnnouncement(kind !== 'loading' && text);
  return (
    <View style={styles.layer}>
      <Transition
        effect="zoom"
        role="alert"
        aria-live={Platform.OS === 'web' ? 'polite' : 'off'} // Android would say it twice
        aria-busy={kind === 'loading'}
        style={styles.box}
      >
        {kind === 'loading' ? (
          <ActivityIndicator size="large" color="#fff" />
        ) : (
          <Icon name={glyphs[kind]} size={32} color="#fff" />
        )}
        {text !== '' && (
          <DefaultText size="xs" color="white" textAlign="center">
            {text}
          </DefaultText>
        )}
      </Transition>
    </View>
  );
}
