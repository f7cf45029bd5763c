import { StatusBar } from 'react-native';
import { BackButton, type BackButtonProps } from '../BackButton';
import { primary_color, white_color } from '../colors';
import { HeaderBar, type HeaderSlots } from '../HeaderBar';

/** The bar in the colour of the brand. */
export const Header = ({ mode, ...slots }: HeaderSlots & { mode?: 'light' | (string & {}) }) => (
  <>
    <StatusBar
      backgroundColor={mode === 'light' ? white_color : primary_color}
      barStyle={mode === 'light' ? 'dark-content' : 'light-content'}
    />
    <HeaderBar {...slots} color="white" frame={{ backgroundColor: primary_color }} />
  </>
);
/** Back, on a coloured background. */
export const HeaderBack = ({ type, ...button }: BackButtonProps & { type?: 'first' | (string & {}) }) => (
  <BackButton
    {...button}
    titleColor="dark"
    iconColor="#ffffff"
    style={type === 'first' ? { alignSelf: 'flex-start' } : undefined}
  />
);
