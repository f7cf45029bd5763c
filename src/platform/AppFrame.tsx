import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { Keyboard, KeyboardAvoidingView, Platform, StatusBar, StyleSheet, View } from 'react-native';
import { initialWindowMetrics, SafeAreaInsetsContext, SafeAreaListener } from 'react-native-safe-area-context';
import { PressOrder } from './pressOrder';
import { restartOnReturn } from './restart';
import { keepFieldInSight } from './scrollToFocusedField';

export interface FrameLayer {
  key: number;
  /** Keeps fingers and the keyboard off what is below. */
  isModal: boolean;
  /** It has closed, and is only seen leaving. */
  isClosing?: boolean;
  content: ReactNode;
}
export interface FrameProps {
  app: ReactNode;
  above: readonly FrameLayer[];
  /** Whether a modal layer has opened above this one, drawn or not. 0: the app. */
  isCovered?: (key: number) => boolean;
}
const fill = { flex: 1 };
const ground = { backgroundColor: '#fff' };
const none = { top: 0, left: 0, right: 0, bottom: 0 };
/**
 * Phones draw their own bars and the keyboard over an app. So all layers end above the keyboard and Android's
 * navigation bar, and leave out the bars at the sides of a turned phone. Pages leave room for the clock above
 * themselves (useStatusBarHeight), and the bottom bars for an iPhone's lower edge (SAFE_BOTTOM_PADDING).
 *
 * A `View` that only holds others has no native view until it gets `aria-hidden`, `pointerEvents` or `display: none`.
 * Then all that is in it leaves the window for a moment: Android builds the pages again, a list stops, and a field loses
 * the cursor. With `collapsable={false}` it has one from the start.
 */
export function AppFrame({ app, above, isCovered }: FrameProps) {
  const [insets, setInsets] = useState(initialWindowMetrics?.insets ?? none);
  useEffect(keepFieldInSight, []);
  useEffect(restartOnReturn, []);
  // An iPhone that is locked while somebody types reports keyboards without a size, at the top of the screen: room for
  // such a one would leave none for the app.
  const [hasSize, setSized] = useState(true);
  useEffect(() => {
    const showing = Keyboard.addListener('keyboardWillShow', ({ endCoordinates: { height } }) => setSized(height > 0));
    return () => showing.remove();
  }, []);
  /**
   * A phone sends a tap to what it showed when the finger came down. So an impatient second one on a busy phone would
   * repeat what the first has done, and open a second sheet. A scanner that types ends with Enter, which Android sends to
   * the first button of the page, also below a dialog.
   */
  const guard = (key: number) => ({
    onStartShouldSetResponderCapture: () => isCovered?.(key) ?? false,
    onClickCapture(event: Event) {
      if (isCovered?.(key)) event.stopPropagation();
    },
  });
  const topModal = above.findLastIndex(({ isModal }) => isModal);
  const bottom = Platform.OS === 'android' ? insets.bottom : 0;
  const room = { paddingLeft: insets.left, paddingRight: insets.right, paddingBottom: bottom };
  // What pages leave free themselves. Given from the start: if it came later, the navigator would mount again.
  const { top: clockBar } = insets;
  const lowerEdge = insets.bottom - bottom;
  const pageInsets = useMemo(() => ({ top: clockBar, left: 0, right: 0, bottom: lowerEdge }), [clockBar, lowerEdge]);
  return (
    <SafeAreaListener style={[ground, room]} onChange={(metrics) => setInsets(metrics.insets)}>
      <StatusBar barStyle="dark-content" />
      <PressOrder />
      <SafeAreaInsetsContext value={pageInsets}>
        <KeyboardAvoidingView behavior="padding" enabled={hasSize} style={fill}>
          <View style={fill}>
            <View {...guard(0)} style={fill} collapsable={false} aria-hidden={topModal >= 0}>
              {app}
            </View>
            {above.map(({ key, isModal, isClosing = false, content }, at) => (
              <View
                key={key}
                {...guard(key)}
                collapsable={false}
                aria-hidden={isClosing || at < topModal}
                style={StyleSheet.absoluteFill}
                pointerEvents={isModal ? 'auto' : 'none'}
              >
                {content}
              </View>
            ))}
          </View>
        </KeyboardAvoidingView>
      </SafeAreaInsetsContext>
    </SafeAreaListener>
  );
}
