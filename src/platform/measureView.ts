import type { View } from 'react-native';

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}
/** The position and size of something within the app's window. */
export const boxOf = (view: View | null): Promise<Box> =>
  new Promise((resolve) => {
    view?.measureInWindow((x, y, width, height) => resolve({ x, y, width, height }));
  });
