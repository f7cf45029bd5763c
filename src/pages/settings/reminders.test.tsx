import { render, screen } from '@testing-library/react-native';
import { store } from '@/core/store';
import { login, nobody } from '@/core/store/user';
import { ReminderSettings } from './ReminderSettings';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({}),
}));

test.each([
  ['a store', {}, true, 9],
  ['a region', { parent_id: 'z' }, true, 0],
  ['headquarters', { headquarters: true }, true, 0],
  ['the only place of a merchant without chain', { headquarters: true }, false, 9],
])('switches that can be kept: %s', (_, branch, merchant_chain_enable, count) => {
  store.dispatch(login({ ...nobody, branch: { id: '1', ...branch } as never, merchant_chain_enable }));
  render(<ReminderSettings />);
  expect(screen.queryAllByRole('switch')).toHaveLength(count);
  expect(screen.queryAllByText(/提醒按门店设置/)).toHaveLength(count ? 0 : 1);
});
