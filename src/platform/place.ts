import type { View } from 'react-native';

export interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}
/** Where something stands within the app's window. */
export const placeOf = (view: View | null): Promise<Place> =>
  new Promise((done) => {
    view?.measureInWindow((x, y, width, height) => done({ x, y, width, height }));
  });
