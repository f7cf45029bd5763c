import type { ReactNode } from 'react';
import { StatusBar, StyleSheet } from 'react-native';
import { BackButton, type BackButtonProps } from '@/kit/BackButton';
import { black_color, border_color, dark_color, shadow_color, white_color } from '@/kit/colors';
import { HeaderBar, type HeaderSlots } from '@/kit/HeaderBar';
import { DIVIDER_WIDTH } from '@/kit/units';

const styles = StyleSheet.create({
  ground: { backgroundColor: white_color },
  shadow: {
    shadowColor: shadow_color,
    shadowOffset: { width: 0, height: 2 },
    shadowOpacity: 0.5,
    shadowRadius: 10,
    elevation: 4,
  },
  border: { borderBottomWidth: DIVIDER_WIDTH, borderBottomColor: border_color },
  black: { backgroundColor: black_color },
  transparent: { backgroundColor: 'transparent' },
});

interface HeaderProps extends HeaderSlots {
  /** Under the bar. */
  bottom?: ReactNode;
  bottomBorder?: boolean;
  bottomShadow?: boolean;
  blackgroundColor?: boolean;
  transparentBackground?: boolean;
  showStatusBar?: boolean;
  /** Of the status bar, with `showStatusBar`. */
  headerColor?: string;
}
/** The white bar of a page. */
export const Header = ({
  bottom,
  bottomBorder,
  bottomShadow,
  blackgroundColor,
  transparentBackground,
  showStatusBar = false,
  headerColor = white_color,
  ...slots
}: HeaderProps) => (
  <>
    {showStatusBar && <StatusBar backgroundColor={headerColor} barStyle="dark-content" translucent />}
    <HeaderBar
      {...slots}
      color={blackgroundColor ? 'white' : 'dark'}
      below={bottom}
      frame={[
        styles.ground,
        bottomShadow && styles.shadow,
        bottomBorder && styles.border,
        blackgroundColor && styles.black,
        transparentBackground && styles.transparent,
      ]}
    />
  </>
);

/** Back, in the left part of the bar. */
export const HeaderBack = ({ blackgroundColor, ...button }: BackButtonProps & { blackgroundColor?: boolean }) => (
  <BackButton
    {...button}
    titleColor={blackgroundColor ? 'white' : 'dark'}
    iconColor={blackgroundColor ? white_color : dark_color}
  />
);
