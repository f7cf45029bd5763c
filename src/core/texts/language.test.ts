import AsyncStorage from '@react-native-async-storage/async-storage';
import { getLocales } from 'expo-localization';
import { getLanguage, setLanguage } from '.';
import { loadLanguage } from './language';

jest.mock('@react-native-async-storage/async-storage', () => ({ getItem: jest.fn() }));
jest.mock('expo-localization', () => ({ getLocales: jest.fn() }));
jest.mock('@/platform/restart', () => ({}));
afterAll(() => setLanguage('zh'));
test.each([
  [null, 'en-GB', 'en'],
  ['zh_CN', 'en-GB', 'zh'],
  ['en_US', 'zh-CN', 'en'],
  [null, 'fr-FR', 'zh'],
  [null, undefined, 'zh'],
])('stored %s on a device in %s: %s', async (stored, languageTag, language) => {
  jest.mocked(AsyncStorage.getItem).mockResolvedValue(stored);
  jest
    .mocked(getLocales)
    .mockReturnValue((languageTag ? [{ languageTag }] : []) as unknown as ReturnType<typeof getLocales>);
  await loadLanguage();
  expect(getLanguage()).toBe(language);
});
