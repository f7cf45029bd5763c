import { createNavigatorFactory, DefaultTheme, StackRouter, useNavigationBuilder } from '@react-navigation/native';
import type { NativeStackNavigatorProps } from '@react-navigation/native-stack';
import { type CSSProperties, useEffect, useRef } from 'react';
import type { createScreenStack as onPhones } from './screenStack';

/** The buttons that have had the focus by keyboard, the latest last. */
let earlier: readonly HTMLElement[] = [];
addEventListener('focusin', ({ target }) => {
  if (!(target instanceof HTMLElement) || target.matches('input, textarea')) return;
  // Whoever goes on with a mouse or finger leaves no place: the Enter of a scanner would press what is there.
  const isByKeyboard = target.matches(':focus-visible');
  earlier = isByKeyboard ? [...earlier.filter((one) => one !== target && one.isConnected), target] : [];
});
const isSeen = (element: Element | null) =>
  element !== null && element !== document.body && getComputedStyle(element).visibility === 'visible';
/**
 * Gives the screen on top the focus, unless one of its fields has it already: whoever comes back by keyboard is where they
 * left it, and a screen reader reads the title of a new one.
 */
const focusScreen = (): void =>
  void requestAnimationFrame(() => {
    if (isSeen(document.activeElement)) return;
    const title = [...document.querySelectorAll('h1')].find(isSeen);
    if (title) title.tabIndex = -1;
    const place = earlier.findLast((one) => isSeen(one) && one.tabIndex === 0);
    (place ?? title)?.focus({ preventScroll: true });
  });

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
  const top = state.routes[state.index]?.key;
  const lastTop = useRef(top);
  useEffect(() => {
    if (top !== lastTop.current) focusScreen();
    lastTop.current = top;
  }, [top]);
  return render(
    state.routes.map(({ key }) => (
      <div key={key} style={{ ...fill, visibility: key === top ? 'visible' : 'hidden' }}>
        {descriptors[key]?.render()}
      </div>
    )),
  );
}
export const createScreenStack = createNavigatorFactory(ScreenStack) as typeof onPhones;
/** Nobody can press what a browser hides. */
export const screenLayout = undefined;
