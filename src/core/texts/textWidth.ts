// Texts cut to the room they have: on screens, and in the columns of receipts.
const REG_CHINESE = /[\u4e00-\u9fa5]/;
const REG_CHINESE_SIGN = /[。？！，、；：“”‘’（）《》〈〉【】『』「」﹃﹄〔〕…—～﹏￥]/;
const isWide = (sign: string): boolean => (sign.codePointAt(0) ?? 0) > 127;
const isChinese = (sign: string): boolean => REG_CHINESE.test(sign);
const isChineseOrSign = (sign: string): boolean => isChinese(sign) || REG_CHINESE_SIGN.test(sign);
type IsDouble = (sign: string) => boolean;

/** Lines of at most `width` units, in which some characters count two. */
function linesOf(text: string, width: number, isDouble: IsDouble, unit = 1): string[] {
  const lines: string[] = [];
  let line = '';
  let lineWidth = 0;
  for (const sign of text) {
    const size = unit * (isDouble(sign) ? 2 : 1);
    if (line && lineWidth + size > width) {
      lines.push(line);
      line = '';
      lineWidth = 0;
    }
    line += sign;
    lineWidth += size;
  }
  return line ? [...lines, line] : lines;
}
function cutTo(text: string, width: number, isDouble: IsDouble, dots: string): string {
  const [first = '', ...rest] = linesOf(text, width, isDouble);
  return rest.length ? first + dots : text;
}

/** The room of so many Chinese characters. */
export const limitNumber = (text = '', room: number, noEllipsis = false): string =>
  cutTo(text, room * 2, (sign) => isWide(sign) || sign === '^', noEllipsis ? '' : '...');
export const spliceValue = (text = '', width = 14, ellipsis = true): string =>
  cutTo(text, width, isChineseOrSign, ellipsis ? '..' : '');
/** Chinese punctuation counts one here. @public */
export const spliceLongValue = (text = '', width = 14, ellipsis = true): string =>
  cutTo(text, width, isChinese, ellipsis ? '..' : '');
/** "large": every character takes twice its width. @public */
export const spliceValueList = (text = '', width = 14, large = false): string[] =>
  linesOf(text, width, isChineseOrSign, large ? 2 : 1);
/** Columns of a receipt: its font draws two for whatever is not ASCII. */
export const getStrLength = (text: string): number =>
  Array.from(text).reduce((sum, sign) => sum + (isWide(sign) ? 2 : 1), 0);
