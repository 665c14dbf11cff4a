import { area } from 'd3-shape';
import { useId, useState } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { createVerticalScale } from '@/component/drawing/createVerticalScale';
import { trackPointer } from '@/component/drawing/trackPointer';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { closestTo } from '@/network/clock/closestTo';

export const profitChartHeight = 140;
const height = profitChartHeight;
/** Keeps the line away from the edges. */
const padding = 8;

interface Point {
  /** In any unit, but the same for all points. */
  time: number;
  value: number;
}

interface Props {
  label: string;
  /** Oldest first. `NaN` values are left out. */
  points: readonly Point[];
  /** Comparison line, in the same units. */
  compared?: readonly Point[];
  /** Smallest value range that fills the height, so that tiny changes look tiny. */
  minRange?: number;
  /** Time of the point under the pointer. */
  touched: number | undefined;
  onTouch: (time: number | undefined) => void;
}

const noPoints: readonly Point[] = [];

interface RangeOptions {
  minRange: number;
  includesZero: boolean;
}

/** Lowest and highest value of the scale. With a `minRange` of 3, a range from 5 to 6 is extended on both sides, to 4 and 7. */
const valueRangeOf = (points: readonly Point[], { minRange, includesZero }: RangeOptions) => {
  const values = points.map(({ value }) => value);
  if (includesZero) values.push(0);
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  const extension = Math.max(0, minRange - (highest - lowest)) / 2;
  return [lowest - extension, highest + extension];
};

/** Profits over time, coloured above and below zero. Touching the line selects a point. */
export const ProfitChart = ({
  label,
  compared = noPoints,
  minRange = 0,
  touched,
  onTouch,
  ...data
}: Props) => {
  const theme = useTheme();
  const gradientId = useId();
  const [width, setWidth] = useState(0);
  const points = data.points.filter(({ value }) => !Number.isNaN(value));
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last) return null;
  const comparisonPoints = compared.filter(({ time }) => time >= first.time && time <= last.time);
  // The area between a constant profit and zero would look like an empty frame, so only its line is drawn, without zero in range.
  const isFlat = points.every(({ value }) => value === first.value);
  const valueRange = valueRangeOf([...points, ...comparisonPoints], { minRange, includesZero: !isFlat });
  // If both ends of the range are equal, this returns the middle for all values, so the profit line covers the zero line.
  const yOf = createVerticalScale(valueRange, height, padding);
  const span = last.time - first.time || 1;
  const xOf = (time: number) => padding + ((time - first.time) / span) * (width - 2 * padding);
  // Area between the values and zero. Its `lineY1` draws only the line along the values.
  const areaPath = area<Point>()
    .x(({ time }) => xOf(time))
    .y0(yOf(0))
    .y1(({ value }) => yOf(value));
  const selectPointAt = (x: number) => {
    const time = first.time + ((x - padding) / (width - 2 * padding)) * span;
    onTouch(closestTo(time, points)?.time);
  };
  const markedPoint = points.find(({ time }) => time === touched) ?? last;
  const colorOf = (value: number) => {
    if (value === 0) return theme.secondary;
    return value < 0 ? theme.decrease : theme.increase;
  };
  // Within one pixel of zero, the line has a neutral colour. Above and below, it has those of a profit and a loss.
  const [zeroStart, zeroEnd] = [(yOf(0) - 1) / height, (yOf(0) + 1) / height];
  return (
    <LeftToRight>
      <View
        role="img"
        aria-label={label}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        {...trackPointer(selectPointAt, () => onTouch(undefined))}
      >
        <Svg width={width} height={height} pointerEvents="none">
          <Defs>
            <LinearGradient id={gradientId} gradientUnits="userSpaceOnUse" x1={0} y1={0} x2={0} y2={height}>
              <Stop offset={zeroStart} stopColor={theme.increase} />
              <Stop offset={zeroStart} stopColor={theme.secondary} />
              <Stop offset={zeroEnd} stopColor={theme.secondary} />
              <Stop offset={zeroEnd} stopColor={theme.decrease} />
            </LinearGradient>
          </Defs>
          <Path d={`M0 ${yOf(0)}H${width}`} stroke={theme.frame} strokeDasharray="3 3" />
          {comparisonPoints.length > 1 && (
            <Path
              d={areaPath.lineY1()(comparisonPoints) ?? ''}
              fill="none"
              stroke={theme.secondarySub}
              strokeWidth={1.5}
              strokeDasharray="4 3"
            />
          )}
          {!isFlat && <Path d={areaPath([...points]) ?? ''} fill={`url(#${gradientId})`} opacity={0.12} />}
          <Path
            d={areaPath.lineY1()([...points]) ?? ''}
            fill="none"
            stroke={isFlat ? colorOf(first.value) : `url(#${gradientId})`}
            strokeWidth={1.5}
          />
          {touched !== undefined && (
            <Path d={`M${xOf(markedPoint.time)} 0V${height}`} stroke={theme.secondary} />
          )}
          <Circle
            cx={xOf(markedPoint.time)}
            cy={yOf(markedPoint.value)}
            r={3}
            fill={colorOf(markedPoint.value)}
          />
        </Svg>
      </View>
    </LeftToRight>
  );
};
