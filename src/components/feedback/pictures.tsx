import Svg, { Circle, Ellipse, Path, Rect } from 'react-native-svg';

const page = { width: 202, height: 145, viewBox: '0 0 202 145', fill: 'none', 'aria-hidden': true };
const Ground = () => <Ellipse cx="101" cy="127" rx="72" ry="9" fill="#E6E9EF" />;
/** A sheet of paper and a magnifying glass: nothing was found. */
export const EmptyPicture = () => (
  <Svg {...page}>
    <Ground />
    <Path
      d="M62 34a8 8 0 0 1 8-8h52l20 20v70a8 8 0 0 1-8 8H70a8 8 0 0 1-8-8V34Z"
      fill="#fff"
      stroke="#D5DAE3"
      strokeWidth={2}
    />
    <Path d="M122 26v12a8 8 0 0 0 8 8h12" fill="#EDF3FE" stroke="#D5DAE3" strokeWidth={2} strokeLinejoin="round" />
    <Rect x="76" y="58" width="40" height="6" rx="3" fill="#DDE5F5" />
    <Rect x="76" y="73" width="52" height="6" rx="3" fill="#E9ECF2" />
    <Rect x="76" y="88" width="30" height="6" rx="3" fill="#E9ECF2" />
    <Circle cx="134" cy="100" r="18" fill="#EDF3FE" stroke="#8FB4F9" strokeWidth={4} />
    <Path d="m147.5 113.5 11 11" stroke="#8FB4F9" strokeWidth={6} strokeLinecap="round" />
    <Circle cx="44" cy="58" r="4" fill="#DDE5F5" />
    <Circle cx="162" cy="44" r="5" fill="#E3E7EF" />
    <Path d="M38 92h10M43 87v10" stroke="#CBD3E1" strokeWidth={2.5} strokeLinecap="round" />
  </Svg>
);
/** A cloud without reception: nothing came. */
export const OfflinePicture = () => (
  <Svg {...page}>
    <Ground />
    <Path
      d="M70 104a22 22 0 0 1-3-43.8A36 36 0 0 1 136 55a25 25 0 0 1-3 49.8H70Z"
      fill="#fff"
      stroke="#D5DAE3"
      strokeWidth={2}
    />
    <Path
      d="M84 78c9.5-8.5 24.5-8.5 34 0M91 86.5c5.7-5 14.3-5 20 0"
      stroke="#8FB4F9"
      strokeWidth={4.5}
      strokeLinecap="round"
    />
    <Circle cx="101" cy="95" r="3.6" fill="#8FB4F9" />
    <Path d="m80 101 42-36" stroke="#fff" strokeWidth={9} strokeLinecap="round" />
    <Path d="m80 101 42-36" stroke="#F08B88" strokeWidth={4} strokeLinecap="round" />
    <Circle cx="44" cy="52" r="4" fill="#DDE5F5" />
    <Circle cx="166" cy="40" r="5" fill="#E3E7EF" />
  </Svg>
);
