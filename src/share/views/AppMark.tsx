import Svg, { Path, Rect } from 'react-native-svg';
import editions from '@/base/theme/editions.json';
import { isVelkor } from '@/network/edition/edition';

/** The app's logo. */
export const AppMark = ({ size }: { size: number }) => {
  const { color, mark } = editions[isVelkor() ? 'velkor' : 'dunra'];
  const [quiet, loud] = mark;
  return (
    <Svg aria-hidden width={size} height={size} viewBox="0 0 72 72">
      <Rect width={72} height={72} rx={16} fill={color} />
      <Path d={quiet} fill="#FFFFFF" fillOpacity={0.7} />
      <Path d={loud} fill="#FFFFFF" />
    </Svg>
  );
};
