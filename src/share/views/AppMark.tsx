/*
 * Draws the logo as vectors, with the colour and the two paths of the current edition.
 */
import Svg, { Path, Rect } from 'react-native-svg';
import editions from '@/base/theme/editions.json';
import { isVelkor } from '@/network/edition/edition';

/** Logo of this edition of the app. */
export const AppMark = ({ size }: { size: number }) => {
  const { color, mark } = editions[isVelkor() ? 'velkor' : 'dunra'];
  // The order counts: the second path is painted opaque over the first, which is 70% white.
  const [lightPath, strongPath] = mark;
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 72 72">
      <Rect width={72} height={72} rx={16} fill={color} />
      <Path d={lightPath} fill="#FFFFFF" fillOpacity={0.7} />
      <Path d={strongPath} fill="#FFFFFF" />
    </Svg>
  );
};
