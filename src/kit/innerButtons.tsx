import { createContext, type RefObject, useCallback, useContext, useEffect, useRef, useState } from 'react';
import { type AccessibilityActionEvent, Platform, type PressableProps } from 'react-native';

interface InnerButton {
  label: string;
  press: RefObject<(() => void) | undefined>;
}
type Offer = (button: InnerButton) => () => void;
/** Given by everything that can be pressed, to the buttons in it. */
export const OfferToOuter = createContext<Offer | undefined>(undefined);

/**
 * An iPhone reads a card that can be pressed as one piece, so its screen reader reaches no button in it. The card offers
 * them as its own actions.
 */
function useActions(label?: string, onPress?: () => void): { offer?: Offer; actions?: PressableProps } {
  const offerToOuter = useContext(OfferToOuter);
  const press = useRef(onPress);
  useEffect(() => void (press.current = onPress));
  useEffect(() => (label ? offerToOuter?.({ label, press }) : undefined), [offerToOuter, label]);
  const [buttons, setButtons] = useState<readonly InnerButton[]>([]);
  const offer = useCallback<Offer>((button) => {
    setButtons((others) => [...others, button]);
    return () => setButtons((others) => others.filter((one) => one !== button));
  }, []);
  if (!buttons.length) return { offer };
  const run = ({ nativeEvent }: AccessibilityActionEvent) =>
    buttons.find((button) => button.label === nativeEvent.actionName)?.press.current?.();
  return {
    offer,
    actions: {
      accessibilityActions: buttons.map((button) => ({ name: button.label })),
      onAccessibilityAction: run,
    },
  };
}
/** Android and browsers reach buttons wherever they are. */
export const useInnerButtons: typeof useActions = Platform.OS === 'ios' ? useActions : () => ({});
