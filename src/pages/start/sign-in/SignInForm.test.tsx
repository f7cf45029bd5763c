import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { login } from '@/core/api/account';
import { fail } from '@/core/server/http';
import { store } from '@/core/store';
import { changeNetStatus } from '@/core/store/system';
import { MainContainer } from './SignInForm';

jest.mock('@/core/navigation', () => ({
  ...jest.requireActual<object>('@/core/navigation'),
  useAppNavigation: () => ({}),
}));
jest.mock('@/core/api/account');
async function signInWithPassword() {
  fireEvent.changeText(screen.getByLabelText('手机号'), '13800000001');
  fireEvent.changeText(screen.getByLabelText('密码'), 'xianheli8');
  fireEvent.press(screen.getByRole('checkbox'));
  await act(async () => fireEvent.press(screen.getByRole('button', { name: '登录' })));
}
test('a new iPhone in China says that it has no network until the app makes a call: the sign-in is one', async () => {
  jest.mocked(login).mockResolvedValue(fail({ offline: true }));
  store.dispatch(changeNetStatus(false));
  render(<MainContainer loginType="PWD" onSubmit={() => undefined} />);
  await signInWithPassword();
  expect(login).toHaveBeenCalled();
});
test('a refused password is not named as the reason below the field for the code', async () => {
  jest.mocked(login).mockResolvedValue(fail({ errors: '手机号或密码错误' }));
  const { rerender } = render(<MainContainer loginType="PWD" onSubmit={() => undefined} />);
  await signInWithPassword();
  expect(screen.getByText('手机号或密码错误')).toBeOnTheScreen();
  rerender(<MainContainer loginType="SMS" onSubmit={() => undefined} />);
  expect(screen.queryByText('手机号或密码错误')).toBeNull();
});
