import { createContext, type ReactNode, useContext } from 'react';
import * as names from './constants';
import { scaleFont } from './units';

const light = {
  color: {
    primary: names.primary_color,
    warning: names.warning_color,
    error: names.error_color,
    info: names.info_color,
    dark: names.dark_color,
    grey: names.grey_color,
    light: names.light_color,
    lighter: names.lighter_color,
    background: names.background_color,
    lightBackground: names.light_background_color,
    md_background: names.modal_background_color,
    foreground: names.white_color,
    line: names.bottom_border_color,
    listLine: names.list_bottom_border_color,
    header: names.primary_color,
    green_cyan: names.green_cyan,
    light_primary: names.light_primary_color,
  },
  fontSize: {
    xl: scaleFont(40),
    lg: scaleFont(36),
    h1: names.font_size_h1,
    h2: names.font_size_h2,
    h3: names.font_size_h3,
    h4: names.font_size_h4,
    md: names.font_size,
    sm: names.font_size_sm,
    xs: names.font_size_xs,
  },
};
export type Theme = typeof light;
export const theme: Record<'light' | 'dark', Theme> = {
  light,
  dark: {
    ...light,
    color: { ...light.color, background: '#000', foreground: '#222', line: '#666', header: '#111', dark: '#fff' },
  },
};

const Current = createContext(light);
/** The colours of everything beneath it. @public */
export const ThemeProvider = Current.Provider;
export const useTheme = (): Theme => useContext(Current);
/** @public */
export const ThemeConsumer = ({ children }: { children: (current: Theme) => ReactNode }): ReactNode =>
  children(useTheme());
