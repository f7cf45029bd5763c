// Marks of a choice, and the buttons that add and take away.
import { layeredIcon, type Shape } from './drawing/marks';
import { box, circle, plus, ring, tick } from './drawing/shapes';

const blue = '#35f';
const disc = (size: number, color: string): Shape => [circle(size / 2, size / 2, size / 2), color];
const hoop = (size: number, color: string, thick = 1): Shape => [ring(size / 2, size / 2, size / 2, thick), color];
const square = (fill: string, border?: string): Shape[] =>
  border
    ? [
        [box(0, 0, 16, 16, 5), border],
        [box(1, 1, 14, 14, 4), fill],
      ]
    : [[box(0, 0, 16, 16, 5), fill]];
const smallTick: Shape = [tick(6.9, 11.6, 5, 8, 1.5), '#FFF'];
const minus = (color: string): Shape => [box(5, 10, 12, 2), color];
const badge = (color: string): Shape => [circle(7.961, 7.961, 6.939), color];

export const MinusIcon = layeredIcon('minusIcon', 15.922, 15.922, [
  badge('#fb5459'),
  [box(4.211, 7.161, 7.5, 1.6, 0.8), '#fff'],
]);
export const PlusIcon = layeredIcon('plusIcon', 15.922, 15.922, [badge(blue), [plus(7.961, 7.961, 7.5, 1.6), '#fff']]);
const bigTick = (color: string): Shape => [tick(13.4, 22, 7.4, 15.6, 2.6), color];
export const OrderAftersaleChecked = layeredIcon('orderAftersaleChecked', 30, 30, [disc(30, blue), bigTick('#fff')]);
export const OrderAftersaleUnchecked = layeredIcon('orderAftersaleUnchecked', 30, 30, [
  hoop(30, '#ccc', 2),
  bigTick('#ccc'),
]);
const minusButton = (name: string, color: string) => layeredIcon(name, 22, 22, [hoop(22, color), minus(color)]);
const plusButton = (name: string, color: string) =>
  layeredIcon(name, 22, 22, [disc(22, color), [plus(11, 11, 12, 2), '#fff']]);
export const MinusButtonIcon = minusButton('minusButtonIcon', blue);
export const MinusButtonIconForbid = minusButton('minusButtonIconForbid', '#ccc');
export const PlusButtonIcon = plusButton('plusButtonIcon', blue);
export const PlusButtonIconForbid = plusButton('plusButtonIconForbid', '#ccc');
const outline = (name: string, color: string) =>
  layeredIcon(name, 16, 16, [hoop(16, color, 1.384), [plus(8, 8, 9.928, 1.297), color]]);
export const PlusOutlineIcon = outline('plusOutlineIcon', blue);
export const PlusOutlineIconDisabled = outline('plusOutlineIconDisabled', '#ccc');

export const CheckedCircleIcon = layeredIcon('checked', 22, 22, [
  disc(22, blue),
  [tick(9.7, 16.5, 6.2, 13, 2.2), '#fff'],
]);
const empty = (name: string, size: number) =>
  layeredIcon(name, size, size, [disc(size, '#bbb'), [circle(size / 2, size / 2, size / 2 - 1), '#fff']]);
export const UnCheckedCircleIcon = empty('unChecked', 22);
export const UnCheckedCircleSmallIcon = empty('unCheckedSmall', 16);
export const GrayCheckedIBoxIcon = layeredIcon('grayCheckedIBoxIcon', 22, 22, [
  disc(22, '#bbb'),
  [tick(9.4, 17.4, 7.6, 16, 2.2), '#fff'],
]);
export const SquareCheckboxUncheckedIcon = layeredIcon('squareCheckboxUnchecked', 16, 16, square('#FFF', '#DEDEDE'));
export const SquareCheckboxCheckedIcon = layeredIcon('squareCheckboxChecked', 16, 16, [
  ...square('#226BF3'),
  smallTick,
]);
export const SquareCheckboxCheckedGrayIcon = layeredIcon('squareCheckboxCheckedGray', 16, 16, [
  ...square('#EDEDED'),
  smallTick,
]);
export const SquareCheckboxGrayIcon = layeredIcon('squareCheckboxGrayIcon', 16, 16, square('#EDEDED', '#DEDEDE'));
export const CircleCheckboxCheckedIcon = layeredIcon('circleCheckboxCheckedIcon', 16, 16, [
  disc(16, '#226BF3'),
  smallTick,
]);
export const CircleCheckboxGrayIcon = layeredIcon('circleCheckboxGrayIcon', 16, 16, [
  disc(16, '#DEDEDE'),
  [circle(8, 8, 7), '#EDEDED'],
]);
