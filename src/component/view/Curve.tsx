/*
 * Draws a series of numbers as a smooth line above a fading fill, with an optional dot at the last
 * value. `x` and `y` map positions and values to a box 100 units wide, which the SVG stretches to
 * the real width. The dot is a view outside the SVG, so it stays round. With fewer than two values
 * nothing is drawn, but the space keeps its height.
 */
import { area, curveMonotoneX, line } from 'd3-shape';
import { useId } from 'react';
import { View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { LeftToRight } from '../layout/LeftToRight';

const width = 100;

interface Props {
  /** In their order; the last one is now. */
  values: readonly number[];
  height: number;
  color: string;
  strokeWidth?: number;
  /** Marks where it stands now. */
  endColor?: string;
  label?: string;
}

/** How a figure got where it is, in one stroke as wide as its place. */
export const Curve = ({ values, height, color, strokeWidth = 1.5, endColor, label }: Props) => {
  // Each curve needs its own id, or the fills of several curves on a page could refer to the same
  // gradient.
  const id = useId();
  // Space kept free at the top and bottom, so that the line or the dot, whose radius is 4, isn't
  // cut off at the extremes.
  const edge = endColor ? 4 : strokeWidth;
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  // Divides by the number of gaps: five values lie at 0, 25, 50, 75 and 100. A single value would
  // give 0 ÷ 0, but isn't drawn.
  const x = (_: number, index: number) => (index / (values.length - 1)) * width;
  // The vertical axis points down, so the highest value gets the smallest result. For values from
  // 10 to 20, a height of 40 and an edge of 4, 20 lies at 4, 15 at 20 and 10 at 36. Equal values
  // run through the middle, which avoids a division by 0.
  const y = (value: number) =>
    highest === lowest ? height / 2 : edge + ((highest - value) / (highest - lowest)) * (height - 2 * edge);
  const shown = [...values];
  return (
    <View {...(label === undefined ? { 'aria-hidden': true } : { role: 'img', 'aria-label': label })}>
      <LeftToRight>
        <View style={{ height, marginEnd: endColor ? 4 : 0 }}>
          {values.length > 1 && (
            <Svg width="100%" height={height} viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none">
              <Defs>
                <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
                  <Stop offset="0" stopColor={color} stopOpacity={0.2} />
                  <Stop offset="1" stopColor={color} stopOpacity={0} />
                </LinearGradient>
              </Defs>
              <Path d={area<number>(x, height, y).curve(curveMonotoneX)(shown) ?? ''} fill={`url(#${id})`} />
              <Path
                d={line<number>(x, y).curve(curveMonotoneX)(shown) ?? ''}
                fill="none"
                stroke={color}
                strokeWidth={strokeWidth}
                strokeLinejoin="round"
                vectorEffect="non-scaling-stroke"
              />
            </Svg>
          )}
          {endColor && values.length > 1 && (
            <View
              style={{
                position: 'absolute',
                right: -4,
                top: y(values.at(-1) ?? 0) - 4,
                width: 8,
                height: 8,
                borderRadius: 4,
                backgroundColor: endColor,
              }}
            />
          )}
        </View>
      </LeftToRight>
    </View>
  );
};
