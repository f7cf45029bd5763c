// The colours, font sizes and spacings of this kit. `@/kit/constants` has other values under some of the same names.
import { scaleFont, scaleSize } from '@/kit/units';

export const primary_color = '#226BF3';
export const error_color = '#F95E5A';
export const warning_color = '#FA8B1E';
export const info_color = '#3E9ADB';
export const dark_color = '#333';
export const grey_color = '#666';
export const light_color = '#999';
export const lighter_color = '#ccc';
export const background_color = '#f3f3f3';
export const font_size_h1 = scaleFont(16);
export const font_size_h2 = scaleFont(15);
export const font_size_h3 = scaleFont(14);
export const font_size_h4 = scaleFont(13);
export const font_size = scaleFont(12);
export const font_size_sm = scaleFont(11);
export const font_color_dark = '#333';
export const font_color_grey = '#666';
export const font_color_light = '#999';
/** @public */
export const font_color_lighter = '#999';
export const vertical_line_color = '#eee';
export const button_border_color = '#bbb';
export const bottom_border_color = '#ddd';
export const whitespace_lg = scaleSize(15);
export const whitespace = scaleSize(10);
export const whitespace_sm = scaleSize(6);
export const whitespace_xs = scaleSize(5);
/** @public */
export const winblank = whitespace_lg;
export const border_radius = scaleSize(4);
/** @public */
export const placeholder_text = '输入商品名称、代码、条码、助记码查询';
