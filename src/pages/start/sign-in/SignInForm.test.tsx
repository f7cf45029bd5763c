import { act, render, screen } from '@testing-library/react-native';
import { MainContainer } from './SignInForm';

jest.mock('@/core/navigation', () => ({ useAppNavigation: () => ({}) }));
test('a phone that fills in the phone number and the password at once finds both in their fields', () => {
  render(<MainContainer loginType="PWD" onSubmit={() => undefined} />);
  const fields = ['手机号', '密码'].map((label) => screen.getByLabelText(label));
  const [phone, password] = fields.map(({ props }) => props.onChangeText as (text: string) => void);
  act(() => {
    phone?.('13800000001');
    password?.('xianheli8');
  });
  expect(fields.map(({ props }) => props.value as string)).toEqual(['13800000001', 'xianheli8']);
});
