// Small marks of figures and places.
import { layeredIcon, type Shape, type Stroke, wordIcon } from './drawing/marks';
import { box, circle } from './drawing/shapes';

/** Signs of money, drawn around a middle. */
export const yen = (x: number, y: number, k: number): string =>
  `M${x - 2 * k} ${y - 2.4 * k}L${x} ${y}L${x + 2 * k} ${y - 2.4 * k}M${x} ${y}V${y + 2.6 * k}M${x - 1.9 * k} ${y + 0.2 * k}H${x + 1.9 * k}M${x - 1.9 * k} ${y + 1.4 * k}H${x + 1.9 * k}`;
const bag =
  'M7.300 4H10.700L10 5.600C12.300 6.500 14 9 14 11.200C14 13.200 12.600 14.300 9 14.300S4 13.200 4 11.200C4 9 5.700 6.500 8 5.600Z';

const statistic = (name: string, tint: string, shapes: readonly Shape[], lines: readonly Stroke[]) =>
  layeredIcon(name, 18, 18, [[box(0, 0, 18, 18, 4), tint, 0.177], ...shapes], lines);
const white = (d: string, width = 1.2): Stroke => ({ d, color: '#FFF', width });
export const EffectGroupIcon = statistic(
  'effectGroupIcon',
  '#00C800',
  [[circle(9, 9, 6), '#00C800']],
  [white(yen(9, 9, 1.2))],
);
export const GroupOrderNumber = statistic(
  'groupOrderNumber',
  '#226BF3',
  [[box(3, 2.025, 12, 13.949, 2), '#226BF3']],
  [white('M5.600 5.500H12.400M5.600 9H12.400M5.600 12.500H12.400')],
);
export const GroupQuantity = statistic(
  'groupQuantity',
  '#00C800',
  [[circle(9, 9, 7), '#00C800']],
  [white('M9 5V9.500H12.500')],
);
const ORANGE = '#FFA934';
export const JoinGroupIcon = statistic(
  'joinGroupIcon',
  '#FEBA32',
  [
    [`${circle(11.5, 6, 2)}M9 12.500C9 10 10 8.800 11.500 8.800S14.500 10 14.500 12.500Z`, ORANGE, 0.7],
    [`${circle(7, 6, 2.5)}M3 14C3 11 4.700 9.300 7 9.300S11 11 11 14Z`, ORANGE],
    [circle(12.6, 12.6, 2.35), ORANGE],
  ],
  [white('M12.600 11.300V12.800H13.800', 0.8)],
);
export const RefundMoney = statistic(
  'refundMoney',
  '#FE7A4C',
  [[circle(9, 9, 4.5), '#FE7A4C']],
  [
    { d: 'M4.300 4.700A6.450 6.450 0 1 1 2.900 11M4.200 2.300V4.900H6.800', color: '#FE7A4C', width: 1.1 },
    white(yen(9, 9, 0.9), 1),
  ],
);
export const TotalMoneyIcon = statistic('totalMoneyIcon', '#FEBA32', [[bag, ORANGE]], [white(yen(9, 10, 0.95), 1)]);

const BLUE = '#226BF3';
const member = (name: string, outline: string, details: string) =>
  layeredIcon(
    name,
    18,
    18,
    [[box(0, 0, 18, 18, 4), BLUE, 0.06]],
    [
      { d: outline, color: '#333', width: 1 },
      { d: details, color: BLUE, width: 1 },
    ],
  );
export const AvailableBalance = member('availableBalance', bag, yen(9, 10, 0.95));
export const MemberManageConsume = member(
  'memberManageConsume',
  box(4.5, 3.5, 9, 11, 2),
  'M6.500 7H11.664M6.500 10H10.500',
);
export const MemberManageConsumeIcon = member('memberManageConsumeIcon', circle(9, 9, 5.5), yen(9, 9, 1.1));
export const MemberManageCoupon = member(
  'memberManageCoupon',
  'M3.500 5H14.500V7.700a1.300 1.300 0 0 0 0 2.600V13H3.500V10.300a1.300 1.300 0 0 0 0-2.600Z',
  'M6.300 7.700H11.631M6.300 10.300H11.631',
);
export const MemberManageGiftcard = member(
  'memberManageGiftcard',
  box(3.5, 5, 11, 8, 2),
  'M3.500 7.700H14.500M5.500 10.700H8',
);
export const MemberManagePoint = member(
  'memberManagePoint',
  circle(9, 9, 5.5),
  'M10.800 7.300C10.500 6.300 7.300 6.200 7.300 7.700S10.800 8.700 10.800 10.300S7.500 11.700 7.200 10.600M9 11.600V12.600',
);

const medal = (name: string, color: string, place: string, r = 9.24, drop = 0) =>
  wordIcon(
    name,
    25,
    25,
    [
      [`M3 ${drop}H9L13 ${7 + drop}L9.500 ${9 + drop}Z`, color],
      [`M22 ${drop}H16L12 ${7 + drop}L15.500 ${9 + drop}Z`, color],
      [circle(12.5, 25 - r, r), color],
    ],
    { text: place, size: 12, x: 9, y: 20, anchor: 'start' },
  );
export const FirstIcon = medal('firstIcon', '#35f', '1', 9, 1);
export const SecondIcon = medal('secondIcon', '#ff8e01', '2');
export const ThirdIcon = medal('thirdIcon', '#c0c4cc', '3');
/** On the list of reports. */
export const PaymentFlowIcon = layeredIcon(
  'paymentFlowIcon',
  20,
  20,
  [[box(0, 0, 20, 20, 2), BLUE, 0.06]],
  [
    {
      d: 'M5.500 13V5a1.500 1.500 0 0 1 1.500-1.500H13A1.500 1.500 0 0 1 14.500 5V13M3.500 12.500 10 16.500 16.500 12.500',
      color: '#333',
      width: 1.2,
    },
    { d: yen(10, 8.5, 1.1), color: BLUE, width: 1.1 },
  ],
);
