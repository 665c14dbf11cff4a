import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';

/** The app's logo. */
export const AppMark = ({ size }: { size: number }) => (
  <Svg aria-hidden width={size} height={size} viewBox="0 0 72 72">
    <Rect width={72} height={72} rx={16} fill={useTheme().primary} />
    <Path d="M21 21h9l6 21 6-21h9L40 52h-8z" fill="#FFFFFF" />
  </Svg>
);
