/*
 * Draws a decorative picture from vector shapes in the theme's colours, so it suits light and dark
 * themes. It is hidden from screen readers.
 */
import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';

/** A phone that scans a code on a screen. */
export const ScanIllustration = () => {
  // `card` fills the phone, which is drawn last and covers the screen's right edge: the screen
  // reaches x = 98, the phone starts at 80.
  const { bgSub, secondarySub, velkor, card } = useTheme();
  return (
    <Svg width={125} height={95} viewBox="0 0 125 95" aria-hidden>
      <Rect x="6" y="6" width="92" height="62" rx="6" fill={bgSub} stroke={secondarySub} strokeWidth="2" />
      <Path d="M40 84h24M52 68v16" stroke={secondarySub} strokeWidth="2" strokeLinecap="round" />
      <Path
        d="M36 22h10v10H36zM58 22h10v10H58zM36 42h10v10H36zM58 42h4v4h-4zM64 48h4v4h-4z"
        fill={secondarySub}
      />
      <Rect x="80" y="34" width="34" height="56" rx="6" fill={card} stroke={velkor} strokeWidth="2" />
      <Path d="m90 62 5 5 9-10" fill="none" stroke={velkor} strokeWidth="3" strokeLinecap="round" />
    </Svg>
  );
};
