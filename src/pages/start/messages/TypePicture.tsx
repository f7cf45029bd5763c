import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import type { NewsType } from './api';

const pictures: Readonly<Record<NewsType, readonly [ground: string, d: string]>> = {
  ANNOUNCEMENT: [
    '#FF7633',
    'M18 8a3 3 0 0 1 0 6M10 8v11a1 1 0 0 1 -1 1h-1a1 1 0 0 1 -1 -1v-5M12 8l4.5 -3.7a.9 .9 0 0 1 1.5 .7v12a.9 .9 0 0 1 -1.5 .7l-4.5 -3.7h-8a1 1 0 0 1 -1 -1v-4a1 1 0 0 1 1 -1z',
  ],
  SYSTEM: [
    '#3178FF',
    'M10 5a2 2 0 0 1 4 0a7 7 0 0 1 4 6v3a4 4 0 0 0 2 3h-16a4 4 0 0 0 2 -3v-3a7 7 0 0 1 4 -6M9 17v1a3 3 0 0 0 6 0v-1',
  ],
  CHAIN: [
    '#03C7EE',
    'M7 17a2 2 0 1 0 0 .01M17 17a2 2 0 1 0 0 .01M5 17h-2v-11a1 1 0 0 1 1 -1h9v12m-4 0h6m4 0h2v-6h-8m0 -5h5l3 5',
  ],
  OPERATE: ['#9004F7', 'M3 12l3 -9M4 19l5 -6l4 4l7 -9M20 8v5M20 8h-5'],
};
/** Each kind of notice has its own; an unknown one looks like the system's. */
export function TypePicture({ type }: { type: NewsType }) {
  const [ground, d] = pictures[type] ?? pictures.SYSTEM;
  return (
    <View
      aria-hidden
      style={{
        width: 40,
        height: 40,
        borderRadius: 14,
        backgroundColor: ground,
        alignItems: 'center',
        justifyContent: 'center',
      }}
    >
      <Svg width={22} height={22} viewBox="0 0 24 24">
        <Path d={d} stroke="#fff" strokeWidth={1.75} strokeLinecap="round" strokeLinejoin="round" fill="none" />
      </Svg>
    </View>
  );
}
