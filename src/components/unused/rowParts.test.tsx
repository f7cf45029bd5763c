import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Text } from 'react-native';
import { BaseFormTextareaItem, FormCard } from '../cards/FormCard';
import { BaseFormItem } from './BaseFormItem';
import { AddOrderBaseFormItem, ListItem, OrderInfoCardRow, Textarea } from './rowParts';

const handler = jest.fn();
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({}),
}));
beforeEach(() => handler.mockClear());

const texts: { what: string; row: ReactElement; there: string; missing?: string }[] = [
  {
    what: 'an empty value gives its placeholder',
    row: <AddOrderBaseFormItem keyText="门店" valueText="" placeholder="请选择" />,
    there: '请选择',
  },
  {
    what: 'no value gives none',
    row: <AddOrderBaseFormItem keyText="门店" placeholder="请选择" />,
    there: '门店',
    missing: '请选择',
  },
  { what: 'a limit of 0 means 1000', row: <BaseFormTextareaItem keyText="原因" maxCount={0} />, there: '0/1000' },
  { what: 'the default text is counted', row: <Textarea defaultValue="三个字" maxLength={300} />, there: '3/300' },
  {
    what: 'a card without a title has no head',
    row: (
      <FormCard isRequired>
        <Text>行</Text>
      </FormCard>
    ),
    there: '行',
    missing: '*',
  },
  {
    what: 'a row that can be pressed has nothing behind it',
    row: <ListItem title="门店" onPress={handler} behind={<Text>后</Text>} />,
    there: '门店',
    missing: '后',
  },
];
test.each(texts)('$what', ({ row, there, missing }) => {
  render(row);
  expect(screen.getByText(there)).toBeTruthy();
  if (missing) expect(screen.queryByText(missing)).toBeNull();
});
test('a document without a number has no row for it', () => {
  render(<OrderInfoCardRow type="ORDER_NO" label="单号" />);
  expect(screen.toJSON()).toBeNull();
});

const options = [
  { label: '固定', value: 1 },
  { label: '可选固定数量', value: 2, changeLineTextIndex: 4 },
];
const presses: { what: string; row: ReactElement; text: string; heard: unknown[][] }[] = [
  {
    what: 'a row that cannot be changed still reports a tap',
    row: <AddOrderBaseFormItem keyText="门店" editable={false} onSelect={() => handler('tap')} />,
    text: '门店',
    heard: [['tap']],
  },
  {
    what: 'a choice gives the whole option',
    row: <BaseFormItem keyText="数量" listChoicesProps={{ options, value: 1, onChange: handler }} />,
    text: '可选固定\n数量',
    heard: [[options[1]]],
  },
  {
    what: 'a disabled choice gives none',
    row: <BaseFormItem keyText="数量" disabled listChoicesProps={{ options, value: 1, onChange: handler }} />,
    text: '固定',
    heard: [],
  },
];
test.each(presses)('$what', ({ row, text, heard }) => {
  render(row);
  fireEvent.press(screen.getByText(text));
  expect(handler.mock.calls).toEqual(heard);
});
