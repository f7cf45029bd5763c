import Svg, { Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';

/** The logo of the app. */
export const Logo = () => (
  <Svg width={56} height={56} viewBox="0 0 56 56" aria-hidden>
    <Defs>
      <LinearGradient id="brand" x1="0" y1="0" x2="1" y2="1">
        <Stop offset="0" stopColor="#4C8BFF" />
        <Stop offset="1" stopColor="#226BF3" />
      </LinearGradient>
    </Defs>
    <Rect width="56" height="56" rx="15" fill="url(#brand)" />
    <Path
      d="M15 25l3-9h20l3 9a4.300 4.300 0 0 1-8.700.6 4.300 4.300 0 0 1-8.600 0A4.300 4.300 0 0 1 15 25Z"
      fill="#fff"
    />
    <Path
      d="M18 33v7.500h20V33"
      fill="none"
      stroke="#fff"
      strokeWidth="3.6"
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);
