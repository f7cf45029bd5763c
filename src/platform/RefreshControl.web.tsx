import { type CSSProperties, type MouseEvent, type ReactNode, type TouchEvent, useRef, useState } from 'react';
import { ActivityIndicator } from 'react-native';

const MAX_DISTANCE = 60;
const box: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  overscrollBehavior: 'contain',
};
/**
 * Pull to refresh, which browsers don't have for lists: by a drag down from the top, with a finger or the mouse. The
 * list is its child.
 */
export function RefreshControl({
  refreshing,
  onRefresh,
  children,
}: {
  refreshing: boolean;
  onRefresh: () => void;
  children?: ReactNode;
}) {
  const startY = useRef<number | undefined>(undefined);
  const isDragged = useRef(false);
  const [distance, setDistance] = useState(0);
  /** The newest distance: a quick finger is lifted before `distance` has it. */
  const newestDistance = useRef(0);
  const startPull = ({ currentTarget, target }: TouchEvent | MouseEvent, y: number) => {
    const isHandle = (target as Element).closest('[data-handle]') !== null; // a handle drags its row
    startY.current = isHandle || currentTarget.lastElementChild?.scrollTop ? undefined : y;
    isDragged.current = false;
  };
  const move = (y = 0) => {
    if (startY.current === undefined) return;
    setDistance((newestDistance.current = Math.max(0, Math.min(y - startY.current, MAX_DISTANCE))));
    isDragged.current ||= y - startY.current > 10;
  };
  const end = () => {
    if (newestDistance.current === MAX_DISTANCE) onRefresh();
    startY.current = undefined;
    newestDistance.current = 0;
    setDistance(0);
  };
  const touchY = (event: TouchEvent) => event.touches[0]?.clientY;
  return (
    <div
      style={box}
      onTouchStart={(e) => startPull(e, touchY(e) ?? 0)}
      onTouchMove={(e) => move(touchY(e))}
      onTouchEnd={end}
      onMouseDown={(e) => startPull(e, e.clientY)}
      onMouseMove={(e) => move(e.clientY)}
      onMouseUp={end}
      onMouseLeave={end}
      onClickCapture={(e: MouseEvent) => isDragged.current && e.stopPropagation()} // a drag presses no row
    >
      <div
        style={{
          height: refreshing ? MAX_DISTANCE : distance,
          overflow: 'hidden',
          display: 'flex',
          justifyContent: 'center',
        }}
      >
        {(refreshing || distance > 0) && <ActivityIndicator />}
      </div>
      {children}
    </div>
  );
}
