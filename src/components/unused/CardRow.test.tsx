import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Header } from '../page/Header';
import { CardRow, type CardRowProps } from './CardRow';
import { HeaderRight } from './HeaderRight';
import { SelectDateRangePicker } from './SelectDateRangePicker';

const handler = jest.fn();
beforeEach(() => handler.mockReset());
const options = [
  { label: 'A', value: 1 },
  { label: 'B', value: 2 },
];
const press = (name: string) => () => fireEvent.press(screen.getByText(name));
const type = (text: string) => () => fireEvent.changeText(screen.getByLabelText('row'), text);

test.each<[CardRowProps, () => void, unknown[]]>([
  [{ type: 'select', onSelect: handler }, press('请选择'), []],
  [{ type: 'switch', value: true, onSwitch: handler }, () => fireEvent.press(screen.getByRole('switch')), [false]],
  [{ type: 'checkbox', value: true, onCheck: handler }, () => fireEvent.press(screen.getByRole('checkbox')), []],
  [{ type: 'radio', options, value: 1, onRadio: handler }, press('B'), [2]],
  [{ type: 'listChoices', options, onListChoicesChange: handler }, press('B'), [options[1]]],
  [{ type: 'textInput', inputProps: { onChangeText: handler } }, type('x'), ['x']],
  [{ type: 'numberInput', numberProps: { value: '', precision: 1, onChange: handler } }, type('2,'), ['2']],
  [{ type: 'stepNumberInput', numberProps: { value: '1' }, inputProps: { onChangeText: handler } }, type('3'), ['3']],
  [{ value: 'v', onTouch: handler }, press('v'), []],
])('a touch or a typed text reaches the handler of the row: %j', (props, touch, args) => {
  render(<CardRow label="row" {...props} />);
  touch();
  expect(handler.mock.calls).toEqual([args]);
});

const button = { isEllipsis: false, isIcons: true, deleteIcons: true, onPress: handler };
test.each<[string, ReactElement, number]>([
  ['the dots, also when disabled', <HeaderRight key="a" disabled onPress={handler} />, 1],
  ['icons', <HeaderRight key="b" {...button} />, 1],
  ['disabled icons', <HeaderRight key="c" {...button} disabled />, 0],
])('the button of a header: %s', (_, right, times) => {
  render(<Header right={right} />);
  fireEvent.press(screen.getByRole('button'));
  expect(handler).toHaveBeenCalledTimes(times);
});
test('a period without an end shows its first day', () => {
  render(<SelectDateRangePicker startDate="2026-12-01" />);
  expect(screen.getByText('2026/12/01-')).toBeTruthy();
});
