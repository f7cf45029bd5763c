import { memo } from 'react';
import Svg, { Path } from 'react-native-svg';
import { background_color, disable_color, gray_border_color, primary_color, white_color } from './colors';

const paths = {
  round: {
    on: 'M17 3.34a10 10 0 1 1 -14.995 8.984l-.005 -.324l.005 -.324a10 10 0 0 1 14.995 -8.336zm-1.293 5.953a1 1 0 0 0 -1.32 -.083l-.094 .083l-3.293 3.292l-1.293 -1.292l-.094 -.083a1 1 0 0 0 -1.403 1.403l.083 .094l2 2l.094 .083a1 1 0 0 0 1.226 0l.094 -.083l4 -4l.083 -.094a1 1 0 0 0 -.083 -1.32z',
    off: 'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0',
  },
  square: {
    on: 'M12 2c7.8 0 10 2.2 10 10s-2.200 10 -10 10s-10 -2.200 -10 -10s2.200 -10 10 -10zm2.293 7.293l-3.293 3.292l-1.293 -1.292a1 1 0 0 0 -1.414 1.414l2 2a1 1 0 0 0 1.414 0l4 -4a1 1 0 0 0 -1.414 -1.414z',
    off: 'M12 3c7.2 0 9 1.8 9 9c0 7.2 -1.8 9 -9 9c-7.2 0 -9 -1.8 -9 -9c0 -7.2 1.8 -9 9 -9',
  },
};
interface CheckIconProps {
  shape: keyof typeof paths;
  checked?: boolean;
  size?: number;
  /** A choice that can't be changed. */
  grey?: boolean;
}
/** Chosen or not, round or square. */
export const CheckIcon = memo(function CheckIcon({ shape, checked = false, size = 22, grey = false }: CheckIconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden style={{ flexShrink: 0 }}>
      {checked ? (
        <Path d={paths[shape].on} fillRule="evenodd" fill={grey ? disable_color : primary_color} />
      ) : (
        <Path
          d={paths[shape].off}
          fill={grey ? background_color : white_color}
          stroke={gray_border_color}
          strokeWidth={1.75}
        />
      )}
    </Svg>
  );
});
