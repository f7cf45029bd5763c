import { createNavigatorFactory, DefaultTheme, StackRouter, useNavigationBuilder } from '@react-navigation/native';
import type { NativeStackNavigatorProps } from '@react-navigation/native-stack';
import type { CSSProperties } from 'react';

const fill: CSSProperties = {
  position: 'absolute',
  inset: 0,
  display: 'flex',
  flexDirection: 'column',
  background: DefaultTheme.colors.background,
};
/**
 * Shows the screen on top. Those below it are hidden but keep their size: without one a list forgets its position and
 * draws all its rows.
 */
function ScreenStack(props: NativeStackNavigatorProps) {
  const { state, descriptors, render } = useNavigationBuilder(StackRouter, props);
  return render(
    state.routes.map(({ key }, at) => (
      <div key={key} style={{ ...fill, visibility: at === state.index ? 'visible' : 'hidden' }}>
        {descriptors[key]?.render()}
      </div>
    )),
  );
}
export const createScreenStack = createNavigatorFactory(ScreenStack);
