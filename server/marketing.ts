// What coupons and activities share: sales channels, and the merchant's mini-program.
import { GroupBuyingLimit, GroupBuyingSpread, getSaleChannelList } from '../src/pages/marketing/api';
import { on, pageOf } from './core/answer';

const channels = [
  ['ONLINE_STORE', '小程序商城'],
  ['POS', '门店 POS'],
  ['OMS_MT', '美团外卖'],
  ['OMS_EL', '饿了么'],
  ['PLATFORM_ONLINE_STORE', '平台小程序'],
].map(([name = '', display_name = ''], at) => ({ id: `sc${at + 1}`, name, display_name }));
on(getSaleChannelList, (query) => pageOf(query, channels, ({ name }) => name));

on(GroupBuyingSpread, () => ({ current_version: '3.2.1' }));
/** No real code: a pattern of the page's own, so that two pages never look alike. */
on(GroupBuyingLimit, ({ page, scene }) => {
  const seed = [...`${page}?${scene}`].reduce(
    (sum, letter) => (sum * 31 + (letter.codePointAt(0) ?? 0)) % 2147483647,
    7,
  );
  const dots = Array.from({ length: 441 }, (_, at) => {
    const [x, y] = [at % 21, Math.floor(at / 21)];
    const on = (seed * (at + 3)) % 97 < 48;
    return on ? `<rect x="${x}" y="${y}" width="1" height="1"/>` : '';
  });
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-1 -1 23 23">${dots.join('')}</svg>`;
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
});
