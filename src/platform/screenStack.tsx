import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type ReactElement, useRef } from 'react';
import { type GestureResponderEvent, Platform, View } from 'react-native';

/** Phones draw the stack of screens themselves, with their own movements. */
export const createScreenStack = createNativeStackNavigator;

interface ScreenProps {
  navigation: { isFocused: () => boolean };
  children: ReactElement;
}
/**
 * In milliseconds: how soon after the last tap on a screen another one counts as its second, if the screen has been left.
 * After a swipe back, an iPhone sends taps to the screen below before the app knows that this is in front again.
 */
const SECOND_TAP = Platform.OS === 'ios' ? 500 : Infinity;
/** Takes the second tap of an impatient finger: a busy phone sends it to the screen that the first has left. */
function TapGuard({ navigation, children }: ScreenProps) {
  const lastTap = useRef(0);
  const isLate = ({ nativeEvent: { timestamp } }: GestureResponderEvent) => {
    if (!navigation.isFocused()) return timestamp - lastTap.current < SECOND_TAP;
    lastTap.current = timestamp;
    return false;
  };
  return (
    <View style={{ flex: 1 }} onStartShouldSetResponderCapture={isLate}>
      {children}
    </View>
  );
}
/** What is drawn around each screen. */
export const screenLayout = ({ navigation, children }: ScreenProps) => (
  <TapGuard navigation={navigation}>{children}</TapGuard>
);
