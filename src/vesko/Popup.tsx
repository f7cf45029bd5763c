import type { ReactNode } from 'react';
import { Animated, ScrollView, StyleSheet, View } from 'react-native';
import { scaleSize } from '@/kit/units';
import { appWindow } from '@/platform/windowSize';
import { DashedBorder } from './Card';
import { ModalView, type ModalViewProps, type OpenProgress } from './ModalView';
import { DefaultText } from './Text';

const styles = StyleSheet.create({
  layer: { flex: 1 },
  space: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  sheet: { backgroundColor: '#fff', borderTopLeftRadius: scaleSize(12), borderTopRightRadius: scaleSize(12) },
  title: { paddingVertical: scaleSize(20), paddingHorizontal: scaleSize(30) },
});
const rising = (value: OpenProgress, from: number) => ({
  transform: [{ translateY: value.interpolate({ inputRange: [0, 100], outputRange: [from, 0] }) }],
});

interface PopupProps extends Omit<ModalViewProps, 'children' | 'style' | 'transparent'> {
  title?: string;
  children?: ReactNode;
  /** Below the content; it does not scroll. */
  footer?: ReactNode;
  /** In the free space above. */
  extra?: ReactNode;
  /** The most of the window that the content takes. */
  height?: number;
}
/** A sheet that rises from the lower edge. */
export function Popup({ visible = false, title, children, footer, extra, height = 0.5, ...layer }: PopupProps) {
  const window = appWindow.height;
  return (
    <ModalView {...layer} visible={visible}>
      {(value) => (
        <View pointerEvents="box-none" style={styles.layer}>
          <Animated.View
            pointerEvents="box-none"
            style={[styles.space, { opacity: value.interpolate({ inputRange: [0, 100], outputRange: [0, 1] }) }]}
          >
            {extra}
          </Animated.View>
          <Animated.View
            role="dialog"
            aria-modal
            aria-label={title}
            tabIndex={-1}
            style={[styles.sheet, rising(value, window * (height + 0.2))]}
          >
            <View>
              {Boolean(title) && (
                <>
                  <DefaultText role="heading" size="h3" color="dark" fontWeight="bold" style={styles.title}>
                    {title}
                  </DefaultText>
                  <DashedBorder />
                </>
              )}
              <ScrollView keyboardShouldPersistTaps="handled" style={{ maxHeight: window * height }}>
                {children}
              </ScrollView>
            </View>
            {footer}
          </Animated.View>
        </View>
      )}
    </ModalView>
  );
}
