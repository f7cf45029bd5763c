// Small line pictures of these pages.
import Svg, { Path } from 'react-native-svg';

const mark =
  (d: string, size: number, width = 1.75) =>
  ({ colour }: { colour: string }) => (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <Path d={d} stroke={colour} strokeWidth={width} strokeLinecap="round" strokeLinejoin="round" fill="none" />
    </Svg>
  );
export const EditMark = mark(
  'M7 7h-1a2 2 0 0 0 -2 2v9a2 2 0 0 0 2 2h9a2 2 0 0 0 2 -2v-1M20.385 6.585a2.1 2.1 0 0 0 -2.97 -2.97l-8.415 8.385v3h3l8.385 -8.415M16 5l3 3',
  18,
);
export const QuestionMark = mark(
  'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0M12 16v.01M12 13a2 2 0 0 0 .914 -3.782a1.98 1.98 0 0 0 -2.414 .483',
  14,
);
export const StoreMark = mark(
  'M3 21l18 0M3 7v1a3 3 0 0 0 6 0v-1m0 1a3 3 0 0 0 6 0v-1m0 1a3 3 0 0 0 6 0v-1h-18l2 -4h14l2 4M5 21l0 -10.15M19 21l0 -10.15M9 21v-4a2 2 0 0 1 2 -2h2a2 2 0 0 1 2 2v4',
  20,
);
export const DownMark = mark('M6 9l6 6l6 -6', 16, 2);
export const ScanMark = mark(
  'M7 12h10M3 7v-2a2 2 0 0 1 2 -2h2M3 17v2a2 2 0 0 0 2 2h2M17 3h2a2 2 0 0 1 2 2v2M17 21h2a2 2 0 0 0 2 -2v-2',
  24,
);
