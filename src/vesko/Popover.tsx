import { createContext, type ReactNode, useContext, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Portal } from '@/core/overlay';
import { Outside, Touchable } from '@/kit';
import * as kit from '@/kit/constants';
import { DIVIDER_WIDTH, scaleSize } from '@/kit/units';
import { type Box, boxOf } from '@/platform/measureView';
import { Transition } from '@/platform/Transition';
import { appWindow } from '@/platform/windowSize';

const width = scaleSize(120);
const arrow = kit.whitespace;
const styles = StyleSheet.create({
  menu: {
    position: 'absolute',
    width,
    borderRadius: scaleSize(5),
    backgroundColor: kit.white_color,
    boxShadow: '0 2px 10px rgba(31, 36, 48, 0.16)',
  },
  arrow: {
    position: 'absolute',
    top: -arrow / 2,
    borderLeftWidth: arrow / 2,
    borderRightWidth: arrow / 2,
    borderBottomWidth: arrow / 2,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
    borderBottomColor: kit.white_color,
  },
  item: {
    minHeight: 44,
    paddingVertical: 6,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: DIVIDER_WIDTH,
    borderBottomColor: kit.bottom_border_color,
  },
  selected: { backgroundColor: 'rgba(34, 107, 243, 0.10)', borderRadius: scaleSize(5), margin: scaleSize(5) },
});
const Close = createContext<() => void>(() => undefined);

interface PopoverProps {
  /** What opens it. */
  children: ReactNode;
  /** Its items. */
  overlay: ReactNode;
  /** What it opens, where the trigger is a picture. */
  label?: string;
}
/** A small menu under its trigger, or above it where there is no room below. */
export function Popover({ children, overlay, label }: PopoverProps) {
  const trigger = useRef<View>(null);
  const [place, setPlace] = useState<Box>();
  const [height, setHeight] = useState(0);
  const close = () => setPlace(undefined);
  const middle = place ? place.x + place.width / 2 : 0;
  const below = place ? place.y + place.height + arrow / 2 : 0;
  const above = below + height > appWindow.height - 8;
  const left = Math.max(8, Math.min(middle - width / 2, appWindow.width - width - 8));
  return (
    <>
      <Touchable
        ref={trigger}
        aria-label={label}
        aria-expanded={Boolean(place)}
        hitSlop={9}
        onPress={() => void boxOf(trigger.current).then(setPlace)}
      >
        {children}
      </Touchable>
      {place && (
        <Portal onBack={close}>
          <Close.Provider value={close}>
            <Transition effect="fade" style={[StyleSheet.absoluteFill, { backgroundColor: 'rgba(51, 51, 51, 0.1)' }]}>
              <Outside onPress={close} />
            </Transition>
            <Transition
              effect="zoom"
              role="menu"
              onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
              style={[styles.menu, { left, top: above ? place.y - height - arrow / 2 : below }]}
            >
              {!above && <View style={[styles.arrow, { left: middle - left - arrow / 2 }]} />}
              {overlay}
            </Transition>
          </Close.Provider>
        </Portal>
      )}
    </>
  );
}
interface ItemProps {
  /** After the menu has closed. */
  onPress?: () => void;
  noBorder?: boolean;
  selected?: boolean;
  children?: ReactNode;
}
Popover.Item = function PopoverItem({ onPress, noBorder = false, selected = false, children }: ItemProps) {
  const close = useContext(Close);
  return (
    <Touchable
      role="menuitem"
      disabled={!onPress}
      onPress={() => {
        close();
        onPress?.();
      }}
      pressed={{ backgroundColor: kit.background_color }}
      style={[styles.item, noBorder && { borderBottomWidth: 0 }, selected && styles.selected]}
    >
      {children}
    </Touchable>
  );
};
