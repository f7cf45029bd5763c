import { renderHook, waitFor } from '@testing-library/react-native';
import { confirm } from '@/components/dialogs';
import { fakeServer } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { login, nobody } from '@/core/store/user';
import { delay } from '@/core/wait';
import { useWebSignIn } from './webSignIn';

const mockOpen = jest.fn();
jest.mock('@/core/navigation', () => ({ useAppNavigation: () => ({ openByName: mockOpen }) }));
jest.mock('@/components/dialogs', () => ({ confirm: jest.fn() }));
jest.mock('@/core/devicePermissions', () => ({ checkCameraPermission: async () => true }));

interface Opened {
  onBarCodeRead(code: string): Promise<void>;
  onBack(): void;
  onPress(token: string, store: string): void;
}
const shop = { id: '7', name: '文三路', location_zone_id: '2' };
const headquarters = { id: '1', name: '总部', location_zone_id: '1', headquarters: true };
const screenOfStore = { token: 'loginkds-5', location_id: '8', location_zone_id: '1' };
test.each([
  { name: 'a store signs in itself', branch: shop, code: 'web-5', sent: [{ token: 'web-5', location_id: '7' }] },
  { name: 'nobody signs in without a yes', branch: shop, code: 'web-5', agrees: false, sent: [] },
  { name: 'the headquarters chooses a store first', branch: headquarters, code: 'loginkds-5', sent: [screenOfStore] },
])('a scanned code: $name', async ({ branch, code, agrees = true, sent }) => {
  const merchant = { id: 'm', merchant_id: 'm', merchant_name: '鲜禾里' };
  store.dispatch(login({ ...nobody, merchant, branch, location_id: branch.id, merchant_chain_enable: true }));
  const calls = fakeServer({
    'location_and_location_zones/staff.json': { data: { location_list: [shop, { ...shop, id: '8' }] } },
    'account/approve_web_login.json': { data: {} },
  });
  jest.mocked(confirm).mockClear().mockResolvedValue(agrees);
  mockOpen.mockImplementation((page: string, { onBarCodeRead, onBack, onPress }: Partial<Opened> = {}) => {
    if (page === 'scan') void onBarCodeRead?.(code).then(onBack);
    if (page === 'chooseHomeBranch') onPress?.(code, '8');
    return true;
  });
  renderHook(useWebSignIn).result.current();
  await waitFor(() => expect(confirm).toHaveBeenCalledTimes(1));
  await delay(0); // the call is sent at once, or never
  expect(calls.flatMap(({ path, body }) => (path.includes('approve') ? body : []))).toEqual(sent);
});
