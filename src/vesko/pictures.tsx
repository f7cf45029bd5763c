// The pictures above the kit's dialogs, and of what is empty.
import Svg, { Circle, Ellipse, Path } from 'react-native-svg';

const picture = (color: string, sign: string) => () => (
  <Svg width="100%" height="100%" viewBox="0 0 60 60" aria-hidden>
    <Circle cx="30" cy="30" r="30" fill="#fff" />
    <Circle cx="30" cy="30" r="26" fill={color} />
    <Path d={sign} stroke="#fff" strokeWidth={5} strokeLinecap="round" strokeLinejoin="round" fill="none" />
  </Svg>
);
export const error = picture('#F95E5A', 'M22 22l16 16M38 22l-16 16');
export const warning = picture('#FA8B1E', 'M30 17v16M30 42v.1');
export const edit = picture('#226BF3', 'M20 40l2 -8l14 -14l6 6l-14 14zM33 21l6 6');

/** Nothing found: a sheet of paper under a glass; for goods a box. */
export const EmptyPicture = ({ goods, size }: { goods: boolean; size: number }) => (
  <Svg width={size} height={size * 0.72} viewBox="0 0 202 145" fill="none" aria-hidden>
    <Ellipse cx="101" cy="127" rx="72" ry="9" fill="#E6E9EF" />
    {goods ? (
      <>
        <Path d="M56 62l45 -18l45 18v50l-45 14l-45 -14z" fill="#fff" stroke="#D5DAE3" strokeWidth={2} />
        <Path d="M56 62l45 16l45 -16M101 78v48" stroke="#D5DAE3" strokeWidth={2} strokeLinejoin="round" />
        <Path d="M78 53l45 17v16" stroke="#8FB4F9" strokeWidth={4} strokeLinejoin="round" />
      </>
    ) : (
      <>
        <Path
          d="M62 34a8 8 0 0 1 8-8h52l20 20v70a8 8 0 0 1-8 8H70a8 8 0 0 1-8-8V34Z"
          fill="#fff"
          stroke="#D5DAE3"
          strokeWidth={2}
        />
        <Path d="M79 61h34M79 76h46M79 91h24" stroke="#DDE5F5" strokeWidth={6} strokeLinecap="round" />
        <Circle cx="134" cy="100" r="18" fill="#EDF3FE" stroke="#8FB4F9" strokeWidth={4} />
        <Path d="m147.5 113.5 11 11" stroke="#8FB4F9" strokeWidth={6} strokeLinecap="round" />
      </>
    )}
  </Svg>
);
/** The mark before a document's number. */
export const Decorator = ({ size }: { size: number }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
    <Path d="M5 3h10l4 4v14h-14z" fill="#E1EBFF" stroke="#226BF3" strokeWidth={1.75} strokeLinejoin="round" />
    <Path d="M8.5 12h7M8.5 16h5" stroke="#226BF3" strokeWidth={1.75} strokeLinecap="round" />
  </Svg>
);
