import type { ReactNode } from 'react';
import { Platform, ScrollView } from 'react-native';

/** Holds the list of a page with fields: on Android the list would move when the keyboard opens. */
export function SafeKeyBoardView({ children }: { children: ReactNode }) {
  if (Platform.OS !== 'android') return children;
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      scrollEnabled={false}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ flex: 1 }}
    >
      {children}
    </ScrollView>
  );
}
