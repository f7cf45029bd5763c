// Where something leads, and how a list is sorted.
import { Path } from 'react-native-svg';
import { scaleDp } from '@/kit/units';
import { layeredIcon, lineIcon, solidIcon } from './drawing/marks';
import { box, circle, plus } from './drawing/shapes';
import { icon } from './icon';

export const RightFullIcon = layeredIcon(
  'rightFullIcon',
  18,
  18,
  [[circle(9, 9, 9), '#eff1fc']],
  [{ d: 'M7 4.900 11.100 9 7 13.100', color: '#35f', width: 0.8 }],
);
const onDisc = (name: string, disc: string, color: string) =>
  layeredIcon(name, 14, 14, [[circle(7, 7, 7), disc]], [{ d: 'M5 2.900 9.100 7 5 11.100', color, width: 0.8 }]);
export const WhiteRightArrow = onDisc('whiteRightArrow', '#fff', '#35f');
export const BlackRightIcon = onDisc('blackRightIcon', '#2d416c', '#fff');
export const DownArrowIcon = lineIcon('downArrowIcon', 10, 5, '#AAA', 'M.900.900 5 3.900 9.100.900');
export const GrayArrowDownIcon = solidIcon(
  'grayArrowDownIcon',
  10,
  7,
  '#bbb',
  'M1.200 0H8.800a1 1 0 0 1 .800 1.600L5.800 6.600a1 1 0 0 1-1.600 0L.400 1.600A1 1 0 0 1 1.200 0Z',
);
/** Down while open, up while closed. */
export const GrayDownArrowIcon = icon(
  'grayDownArrowIcon',
  9.171,
  4.858,
  () => (
    <Path d="M.400.400 4.586 4.458 8.771.400" fill="none" stroke="#c5c5c5" strokeWidth={0.8} strokeLinecap="round" />
  ),
  scaleDp,
);
export const GrayUpArrowIcon = lineIcon(
  'grayUpArrowIcon',
  9.171,
  4.858,
  '#c5c5c5',
  'M.400 4.458 4.586.400 8.771 4.458',
  0.8,
);

const GREY = '#ccc';
const topwards = box(1.547, 0, 7.194, 1.926, 0.963);
export const SortTopIcon = layeredIcon(
  'sortTopIcon',
  10.287,
  15,
  [[topwards, GREY]],
  [{ d: 'M5.143 14.100V4.600M1 8.400 5.143 4.300 9.287 8.400', color: GREY, width: 1.8 }],
);
export const SortBottomIcon = layeredIcon(
  'sortBottomIcon',
  10.288,
  15,
  [[box(1.547, 13.074, 7.194, 1.926, 0.963), GREY]],
  [{ d: 'M5.143.900V10.400M1 6.600 5.143 10.700 9.287 6.600', color: GREY, width: 1.8 }],
);
const bars = [0, 6.6, 13.2].map((y) => box(0, y, 7.194, 1.926, 0.963)).join('');
export const SortUpIcon = layeredIcon(
  'sortUpIcon',
  17.233,
  15.169,
  [[bars, GREY]],
  [{ d: 'M13 14.200V1.300M9.600 4.600 13 1.200 16.300 4.600', color: GREY, width: 1.7 }],
);
export const SortDownIcon = layeredIcon(
  'sortDownIcon',
  17.232,
  15.168,
  [[bars, GREY]],
  [{ d: 'M13 .900V13.800M9.600 10.500 13 13.900 16.300 10.500', color: GREY, width: 1.7 }],
);
export const SortDragIcon = solidIcon(
  'sortDragIcon',
  14.888,
  14.048,
  GREY,
  [0, 6.223, 12.446].map((y) => box(0, y, 14.888, 1.602, 0.801)).join(''),
);
const sort = (name: string) =>
  solidIcon(
    name,
    16.226,
    13.965,
    undefined,
    `${[0, 6.4, 12.81].map((y) => box(0, y, 10.618, 1.155, 0.577)).join('')}${box(12.2, 0, 1.155, 13.625, 0.577)}M12.400 12.900 15.400 9.900 16.200 10.700 13.200 13.700Z`,
  );
export const SortIcon = sort('sortIcon');
export const SortIconpng = sort('sortIconpng');

// Rise and fall.
const short = (name: string, color: string, up: boolean) =>
  solidIcon(
    name,
    5.996,
    11,
    color,
    up
      ? `M2.300.400a.900.900 0 0 1 1.400 0L5.900 2.900a.400.400 0 0 1-.300.600H.400a.400.400 0 0 1-.300-.600Z${box(2.498, 3.5, 1, 7.5, 0.5)}`
      : `M2.300 10.600a.900.900 0 0 0 1.400 0L5.900 8.100a.400.400 0 0 0-.300-.600H.400a.400.400 0 0 0-.300.600Z${box(2.498, 0, 1, 7.5, 0.5)}`,
  );
export const UpIcon = short('upIcon', '#07a868', true);
export const GreenUpIcon = short('greenUpIcon', '#07a868', true);
export const DownIcon = short('downIcon', '#ff0101', false);
export const RedDownIcon = short('redDownIcon', '#ff0101', false);
export const ArrowLongUpIcon = icon('arrowLongUpIcon', 9, 14, (_, { color }) => (
  <Path
    d={`M3.700.500a1 1 0 0 1 1.600 0L7.800 3.700a1 1 0 0 1-.800 1.600H2a1 1 0 0 1-.800-1.600Z${box(4, 4, 1, 10, 0.5)}`}
    fill={color || '#35f'}
  />
));
export const HomeAddIcon = layeredIcon(
  'homeAddIcon',
  12,
  12,
  [[plus(6, 6, 6, 1), '#226BF3']],
  [{ d: circle(6, 6, 5.5), color: '#226BF3', width: 1 }],
);
export const HomeRightIcon = lineIcon('homeRightIcon', 12, 12, '#226BF3', 'M4.500 2 7.500 6 4.500 10', 1);
