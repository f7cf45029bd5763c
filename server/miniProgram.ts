// The merchant's mini-program, and the codes of its pages.
import { toQR } from 'toqr';
import { GroupBuyingLimit, GroupBuyingSpread } from '../src/pages/customers/marketing/api';
import { on } from './core/router';

on(GroupBuyingSpread, () => ({ current_version: '3.2.1' }));
/** A plain QR code of the page stands for the real one. */
on(GroupBuyingLimit, ({ page, scene }) => {
  const cells = toQR(`${page}?${scene}`);
  const side = Math.sqrt(cells.length);
  const dots = [...cells].map((isBlack, at) => (isBlack ? `M${at % side} ${Math.floor(at / side)}h1v1h-1z` : ''));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-1 -1 ${side + 2} ${side + 2}"><path d="${dots.join('')}"/></svg>`;
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
});
