import { asIs } from '@/core/texts';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { FormRows, useForm } from './FormRows';
import type { Row } from './rows';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({}),
}));
interface Stock {
  name: string;
  qty: string;
  gift: boolean;
  store: string;
  reason?: string;
}
const drawn = jest.fn((store: string) => store);
const rows: readonly Row<Stock>[] = [
  { key: 'name', label: asIs('姓名'), kind: 'text', required: true },
  { key: 'qty', label: asIs('手机号'), kind: 'number', decimals: 2 },
  { key: 'gift', label: asIs('可登录收银机'), kind: 'switch' },
  { key: 'store', label: asIs('角色'), kind: 'select', text: drawn, open: () => undefined },
  { key: 'reason', label: asIs('收银密码'), kind: 'text', required: true, when: ({ gift }) => gift },
];
export const refused: Row<Stock>[] = [
  // @ts-expect-error a text is no switch
  { key: 'name', label: asIs('姓名'), kind: 'switch' },
  // @ts-expect-error no such field
  { key: 'nam', label: asIs('姓名'), kind: 'text' },
];
function Screen() {
  const form = useForm(rows, { name: '', qty: '1', gift: false, store: '一店' });
  return (
    <>
      <FormRows form={form} />
      <Text testID="values">{JSON.stringify(form.values)}</Text>
      <Text onPress={form.check}>save</Text>
    </>
  );
}
test('rows come and go, numbers are filtered, errors stand at their row, other rows are not drawn again', () => {
  render(<Screen />);
  fireEvent.press(screen.getByText('save'));
  expect(screen.getByRole('alert')).toHaveTextContent('请填写姓名');
  fireEvent.press(screen.getByRole('switch', { name: '可登录收银机' }));
  expect(screen.getByLabelText('收银密码')).toBeTruthy();
  drawn.mockClear();
  for (const text of ['12', '12.', '12.3', '12.34', '12.345', 'x'])
    fireEvent.changeText(screen.getByLabelText('手机号'), text);
  fireEvent(screen.getByLabelText('手机号'), 'blur');
  expect(screen.getByTestId('values')).toHaveTextContent('{"name":"","qty":"12.34","gift":true,"store":"一店"}');
  expect(drawn).not.toHaveBeenCalled();
});
