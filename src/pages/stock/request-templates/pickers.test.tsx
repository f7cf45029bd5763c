import { render, screen } from '@testing-library/react-native';
import { fakeServer } from '@/core/server/fakeServer';
import { SelectStores } from './pickers';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({ dispatch: jest.fn(), addListener: () => () => undefined, isFocused: () => true }),
}));
test('a template is not offered to stores that have closed', async () => {
  const stores = [
    { id: '1', name: '城西店', active: true },
    { id: '2', name: '城站店', active: false },
  ];
  fakeServer({
    'locations.json': ({ query }) => ({ data: stores.filter(({ active }) => active || query.active !== 'true') }),
  });
  render(<SelectStores onComplete={jest.fn()} />);
  await screen.findByText('城西店');
  expect(screen.queryByText('城站店')).toBeNull();
});
