// Texts cut to the room they have: on screens, and in the columns of receipts.
const REG_CHINESE = /[\u4e00-\u9fa5]/;
const REG_CHINESE_SIGN = /[。？！，、；：“”‘’（）《》〈〉【】『』「」﹃﹄〔〕…—～﹏￥]/;
const wide = (sign: string): boolean => (sign.codePointAt(0) ?? 0) > 127;
const chinese = (sign: string): boolean => REG_CHINESE.test(sign);
const chineseOrSign = (sign: string): boolean => chinese(sign) || REG_CHINESE_SIGN.test(sign);
type IsDouble = (sign: string) => boolean;

/** Lines of at most `width` units, in which some characters count two. */
function linesOf(text: string, width: number, double: IsDouble, unit = 1): string[] {
  const lines: string[] = [];
  let line = '';
  let used = 0;
  for (const sign of text) {
    const size = unit * (double(sign) ? 2 : 1);
    if (line && used + size > width) {
      lines.push(line);
      line = '';
      used = 0;
    }
    line += sign;
    used += size;
  }
  return line ? [...lines, line] : lines;
}
function cutTo(text: string, width: number, double: IsDouble, dots: string): string {
  const [first = '', ...more] = linesOf(text, width, double);
  return more.length ? first + dots : text;
}

/** The room of so many Chinese characters. */
export const limitNumber = (text = '', room: number, noEllipsis = false): string =>
  cutTo(text, room * 2, (sign) => wide(sign) || sign === '^', noEllipsis ? '' : '...');
export const spliceValue = (text = '', width = 14, ellipsis = true): string =>
  cutTo(text, width, chineseOrSign, ellipsis ? '..' : '');
/** Chinese punctuation counts one here. @public */
export const spliceLongValue = (text = '', width = 14, ellipsis = true): string =>
  cutTo(text, width, chinese, ellipsis ? '..' : '');
/** "large": every character takes twice its width. @public */
export const spliceValueList = (text = '', width = 14, large = false): string[] =>
  linesOf(text, width, chineseOrSign, large ? 2 : 1);
/** Columns of a receipt: its font draws two for whatever is not ASCII. */
export const getStrLength = (text: string): number =>
  Array.from(text).reduce((sum, sign) => sum + (wide(sign) ? 2 : 1), 0);
