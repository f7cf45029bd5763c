import { type NavigationAction, useNavigation, usePreventRemove } from '@react-navigation/native';

export interface BeforeRemove {
  /** What would close the screen: "POP" for the way back. */
  data: { action: NavigationAction };
  /** The screen stays. */
  preventDefault: () => void;
}
/** Asks before the screen closes, whichever way. Edit screens take `useLeaveGuard`, which knows unsaved edits. */
export function useBeforeRemove(listener: (event: BeforeRemove) => void): void {
  const stack = useNavigation();
  usePreventRemove(true, ({ data }) => {
    let isPrevented = false;
    listener({ data, preventDefault: () => void (isPrevented = true) });
    if (!isPrevented) stack.dispatch(data.action);
  });
}
