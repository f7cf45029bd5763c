// Scanning, help marks, the ways to look somebody up, and the fields of a sign-in.
import { Fragment } from 'react';
import { Path } from 'react-native-svg';
import { cutOutIcon, layeredIcon, lineIcon, solidIcon } from './drawing/marks';
import { box, circle } from './drawing/shapes';
import { icon } from './icon';

const hook = 'M8 8.300a2 2 0 1 1 3 1.700c-.700.400-1 .800-1 1.600';
/** Ring and mark in the caller's colour. */
export const QuestionWhiteCartIcon = icon('questionWhiteCartIcon', 20, 20, (_, { color }) => {
  const iconColor = typeof color === 'string' && color.trim() ? color : '#333';
  return (
    <Fragment>
      <Path d={circle(10, 10, 7.4) + hook} fill="none" stroke={iconColor} strokeWidth={1.2} strokeLinecap="round" />
      <Path d={circle(10, 13.7, 0.75)} fill={iconColor} />
    </Fragment>
  );
});
const question = (name: string) =>
  layeredIcon(
    name,
    14,
    14,
    [
      [circle(7, 7, 7), '#999'],
      [circle(7, 10.2, 0.7), '#fff'],
    ],
    [{ d: 'M5.200 5.500a1.850 1.850 0 1 1 2.800 1.600c-.700.400-1 .700-1 1.400', color: '#fff', width: 1.1 }],
  );
export const QuestionCartIcon = question('questionCartIcon');
export const QuestionIcon = question('questionIcon');

const frame = (name: string, w: number, h: number, thick: number, color: string, inset = 0) => {
  const [l, t, r, b] = [thick / 2 + inset, thick / 2, w - thick / 2 - inset, h - thick / 2];
  const [x, y, c] = [w * 0.33, h * 0.34, thick * 1.2];
  const d =
    `M${l} ${y}V${t + c}a${c} ${c} 0 0 1 ${c}-${c}H${x}M${w - x} ${t}H${r - c}a${c} ${c} 0 0 1 ${c} ${c}V${y}` +
    `M${r} ${h - y}V${b - c}a${c} ${c} 0 0 1-${c} ${c}H${w - x}M${x} ${b}H${l + c}a${c} ${c} 0 0 1-${c}-${c}V${h - y}` +
    `M${thick / 2} ${h / 2}H${w - thick / 2}`;
  return lineIcon(name, w, h, color, d, thick);
};
export const GaryScanIcon = frame('garyScanIcon', 16.411, 15.239, 1.172, '#999');
export const ScanIcon = frame('scanIcon', 23, 21, 1.68, '#fff', 0.84);
export const BigGrayScan = frame('bigGrayScan', 23, 21, 1.68, '#bbb', 0.84);
export const BlackScanIcon = lineIcon(
  'blackScanIcon',
  20,
  20,
  '#333',
  'M2.500 7.200V4.375A1.875 1.875 0 0 1 4.375 2.500H7.200M12.800 2.500H15.625A1.875 1.875 0 0 1 17.500 4.375V7.200M17.500 12.800V15.625A1.875 1.875 0 0 1 15.625 17.500H12.800M7.200 17.500H4.375A1.875 1.875 0 0 1 2.500 15.625V12.800M4.600 10H15.400',
);
const modules = [4, 3, 1, 1, 3, 2, 2, 4];
const gaps = [1, 1, 2, 1, 2, 1, 1.5];
let barX = 0;
export const BarcodeIcon = solidIcon(
  'barcodeIcon',
  22,
  18,
  '#ccc',
  modules
    .map((wide, at) => {
      const bar = box(barX, 0, wide * 0.745, 18);
      barX += (wide + (gaps[at] ?? 0)) * 0.745;
      return bar;
    })
    .join(''),
);
const BLUE = '#226BF3';
export const CodeScan = layeredIcon(
  'codeScan',
  34,
  34,
  [[box(6.9, 7.5, 20.2, 8.9, 4) + box(6.9, 17.6, 20.2, 8.9, 4), BLUE]],
  [
    {
      d: 'M3.100 10.850V7.700A4.600 4.600 0 0 1 7.700 3.100H10.850M23.150 3.100H26.300A4.600 4.600 0 0 1 30.900 7.700V10.850M30.900 23.150V26.300A4.600 4.600 0 0 1 26.300 30.900H23.150M10.850 30.900H7.700A4.600 4.600 0 0 1 3.100 26.300V23.150',
      color: BLUE,
      width: 2,
    },
  ],
);
export const IdentityCardScan = solidIcon(
  'identityCardScan',
  34,
  34,
  BLUE,
  `${circle(17, 10, 7)}M10.500 18H23.500A6.500 6.500 0 0 1 30 24.500V29a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V24.500A6.500 6.500 0 0 1 10.500 18Z`,
);
export const PhoneScan = solidIcon(
  'phoneScan',
  34,
  34,
  BLUE,
  box(6, 2, 21, 30, 3) + box(8, 8, 17, 14, 1) + circle(17, 27, 2) + box(12, 5, 9, 1, 0.5),
);
export const IconPhonecall = layeredIcon('iconPhonecall', 26, 26, [
  [circle(13, 13, 13), '#f9f9f9'],
  [
    'M9.200 6.700 11 9.900a1.200 1.200 0 0 1-.300 1.500l-.800.700c.900 1.900 2.100 3.100 4 4l.700-.800a1.200 1.200 0 0 1 1.500-.300l3.200 1.800a1.200 1.200 0 0 1 .500 1.500c-.600 1.300-1.700 1.900-3.300 1.700C11.400 19.300 6.700 14.600 6 9.500c-.200-1.600.400-2.700 1.700-3.300a1.200 1.200 0 0 1 1.500.500Z',
    '#05b761',
  ],
]);

// The fields of a sign-in: dark, and blue while one types in them.
const pair = (make: (name: string, color: string) => ReturnType<typeof solidIcon>, name: string) =>
  [make(`${name}Icon`, '#333'), make(`active${name}Icon`, '#35f')] as const;
export const [AccountIcon, ActiveAccountIcon] = pair(
  (name, color) => lineIcon(name, 14, 14, color, circle(7, 3.53, 2.95) + box(0.6, 9.03, 12.8, 4.37, 2.2), 1.17),
  'Account',
);
export const [PhoneIcon, ActivePhoneIcon] = pair(
  (name, color) => lineIcon(name, 13, 17.419, color, `${box(0.6, 0.6, 11.8, 16.219, 2)}M5 13.700H8`),
  'Phone',
);
export const [LockIcon, ActiveLockIcon] = pair(
  (name, color) =>
    lineIcon(
      name,
      13.208,
      16.257,
      color,
      `${box(0.6, 6.3, 12.008, 9.357, 2)}M3 6.300V4.200a3.600 3.600 0 0 1 7.200 0V6.300`,
    ),
  'Lock',
);
const lens =
  'M.600 6C2.300 2.500 4.900.600 8 .600S13.700 2.500 15.400 6C13.700 9.500 11.100 11.400 8 11.400S2.300 9.500.600 6Z';
export const OpenEyesIcon = lineIcon('openEyesIcon', 16, 12, '#bbb', lens + circle(8, 6, 2.5), 1);
export const CloseEyesIcon = lineIcon(
  'closeEyesIcon',
  16.5,
  13.04,
  '#bbb',
  `${lens}${circle(8, 6, 2.5)}M2 12.400 14.400.600`,
  1,
);

// The tabs: blue and solid while open, a grey outline otherwise.
const [ACTIVE, IDLE] = ['#35f', '#999'];
const house = 'M11 1.500 20.300 9.300V18.500a2.200 2.200 0 0 1-2.200 2.200H3.900a2.200 2.200 0 0 1-2.200-2.200V9.300Z';
export const HomeActiveIcon = cutOutIcon('homeActiveIcon', 22, 22, [house, ACTIVE], {
  lines: 'M8 16.500H14',
  thick: 1.6,
});
export const HomeIcon = lineIcon('homeIcon', 22, 22, IDLE, `${house}M8 16.500H14`);
const chart = 'M7 11.500V8.500M11 11.500V5.500M15 11.500V7';
const screen = box(1.6, 1.6, 18.8, 14, 3);
export const DataActiveIcon = cutOutIcon('dataActiveIcon', 22, 22, [screen + box(5, 18.2, 12, 2, 1), ACTIVE], {
  lines: chart,
  thick: 1.6,
});
export const DataIcon = lineIcon('dataIcon', 22, 22, IDLE, `${screen}${chart}M6 19.500H16`);
const squares = box(1.6, 2.6, 6.8, 6.8, 1.8) + box(1.6, 12.6, 6.8, 6.8, 1.8);
const rows = 'M12 4.500H20M12 8H17M12 14.500H20M12 18H17';
export const ListActiveIcon = layeredIcon(
  'listActiveIcon',
  22,
  22,
  [[squares, ACTIVE]],
  [{ d: rows, color: ACTIVE, width: 1.6 }],
);
export const ListIcon = lineIcon('listIcon', 22, 22, IDLE, squares + rows);
const tiles =
  'M9.800 9.800H5.600a4 4 0 1 1 4.200-4.100ZM12.200 9.800V5.700a4 4 0 1 1 4.200 4.100ZM9.800 12.200V16.300a4 4 0 1 1-4.200-4.100ZM12.200 12.200H16.400a4 4 0 1 1-4.200 4.100Z';
export const ApplicationActiveIcon = solidIcon('applicationActiveIcon', 22, 22, ACTIVE, tiles);
export const ApplicationIcon = lineIcon('applicationIcon', 22, 22, IDLE, tiles);
const smile = 'M6.500 12.500a4.700 4.700 0 0 0 9 0';
export const MineActiveIcon = cutOutIcon('mineActiveIcon', 22, 22.001, [circle(11, 11, 10), ACTIVE], {
  lines: smile,
  thick: 1.6,
});
export const MineIcon = lineIcon('mineIcon', 22, 22, IDLE, circle(11, 11, 9.6) + smile);
