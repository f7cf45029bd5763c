import type { ReactNode } from 'react';
import { Platform, ScrollView, StatusBar } from 'react-native';
import { scaleSize } from '@/kit/units';
import { appWindow } from '@/platform/window';

/** Holds the list of a page with fields: on Android the list would move when the keyboard opens. */
export function SafeKeyBoardView({
  noBottomView = false,
  bottomHeight = noBottomView ? 0 : scaleSize(70),
  children,
}: {
  /** The page has no bottom bar. */
  noBottomView?: boolean;
  bottomHeight?: number;
  children: ReactNode;
}) {
  if (Platform.OS !== 'android') return children;
  const header = scaleSize(50 + (StatusBar.currentHeight ?? 0));
  const height = appWindow.height - bottomHeight - header - scaleSize(20);
  return (
    <ScrollView scrollEnabled={false} showsVerticalScrollIndicator={false} contentContainerStyle={{ height }}>
      {children}
    </ScrollView>
  );
}
