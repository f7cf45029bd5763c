import { setLanguage } from './index';
import { serverNames } from './serverNames';

test.each([
  ['en', 'WeChat Pay, 老顾客券'],
  ['zh', '微信支付、老顾客券'],
] as const)('names of the services in "%s"; what a store has named itself stays', (language, names) => {
  setLanguage(language);
  expect(serverNames('微信支付、老顾客券')).toBe(names);
  setLanguage('zh');
});
