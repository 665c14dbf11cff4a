/*
 * Draws a filled arrow with react-native-svg; a `direction` other than `up`, or none at all, gives
 * the one pointing down.
 */
import Svg, { Path } from 'react-native-svg';

interface Props {
  color: string;
  direction?: string;
  size?: number;
}

/** Up or down, as prices go. */
export const ArrowIcon = ({ color, direction, size = 16 }: Props) => (
  <Svg width={size} height={size} viewBox="0 0 16 16">
    <Path
      fill={color}
      d={direction === 'up' ? 'M8 2L4 8H6V14H10V8H12L8 2Z' : 'M8 14L12 8H10V2H6V8H4L8 14Z'}
    />
  </Svg>
);
