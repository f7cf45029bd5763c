const lines = [
  '兹证明以下门店与总部为同一经营主体：',
  '总部名称：',
  '门店名称：',
  '门店地址：',
  '总部公章：',
  '日期：',
];
/** How stores prove to the payment platform that they belong together. */
export const relationTemplate = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="1130" viewBox="0 0 800 1130" font-family="sans-serif" fill="#1F2430"><rect width="800" height="1130" fill="#fff"/><text x="400" y="140" font-size="40" text-anchor="middle">商户关系证明</text>${lines
  .map(
    (line, at) =>
      `<text x="90" y="${260 + at * 110}" font-size="26">${line}</text>${at ? `<path d="M240 ${268 + at * 110}H700" stroke="#C9CDD6"/>` : ''}`,
  )
  .join('')}</svg>`;
