// The merchant's mini-program, and the codes of its pages.
import { GroupBuyingLimit, GroupBuyingSpread } from '../src/pages/marketing/api';
import { on } from './core/answer';

on(GroupBuyingSpread, () => ({ current_version: '3.2.1' }));
/** No real code: a pattern of the page's own, so that two pages never look alike. */
on(GroupBuyingLimit, ({ page, scene }) => {
  const seed = Array.from(`${page}?${scene}`, (letter) => letter.codePointAt(0) ?? 0).reduce(
    (sum, code) => (sum * 31 + code) % 2_147_483_647,
    7,
  );
  const dots = Array.from({ length: 441 }, (_, at) =>
    (seed * (at + 3)) % 97 < 48 ? `<rect x="${at % 21}" y="${Math.floor(at / 21)}" width="1" height="1"/>` : '',
  );
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-1 -1 23 23">${dots.join('')}</svg>`;
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
});
