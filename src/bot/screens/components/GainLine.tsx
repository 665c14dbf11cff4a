import { area } from 'd3-shape';
import { useId, useState } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { followPointer } from '@/component/drawing/followPointer';
import { heightScale } from '@/component/drawing/heightScale';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { nearestTo } from '@/network/clock/nearestTo';

export const gainLineHeight = 140;
const height = gainLineHeight;
/** The line does not touch the edges. */
const edge = 8;

interface Point {
  /** In one unit for all points. */
  time: number;
  value: number;
}

interface Props {
  label: string;
  /** The oldest first. What isn't known is left out. */
  points: readonly Point[];
  /** Another line for comparison, in the same unit. */
  compared?: readonly Point[];
  /** The smallest change that fills its height: what is less looks small, too. */
  least?: number;
  /** Before the way there is known, there is only where it has led. */
  isDrawn?: boolean;
  /** The point under the finger, or the mouse. */
  touched: number | undefined;
  onTouch: (time: number | undefined) => void;
}

const none: readonly Point[] = [];

/** Gains over time, above and below nothing. A finger or a mouse on the line chooses a point of it. */
export const GainLine = ({
  label,
  compared = none,
  least = 0,
  isDrawn = true,
  touched,
  onTouch,
  ...told
}: Props) => {
  const theme = useTheme();
  const colors = useId();
  const [width, setWidth] = useState(0);
  const points = told.points.filter(({ value }) => !Number.isNaN(value));
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last) return null;
  const others = compared.filter(({ time }) => time >= first.time && time <= last.time);
  const values = [...points, ...others].map(({ value }) => value);
  const [bottom, top] = [Math.min(0, ...values), Math.max(0, ...values)];
  const room = Math.max(0, least - (top - bottom)) / 2;
  const [lowest, highest] = [bottom - room, top + room];
  const span = last.time - first.time || 1;
  const xOf = (time: number) => edge + ((time - first.time) / span) * (width - 2 * edge);
  const yOf = heightScale([lowest, highest], height, edge);
  const line = area<Point>()
    .x(({ time }) => xOf(time))
    .y0(yOf(0))
    .y1(({ value }) => yOf(value));
  const touch = (x: number) => {
    const time = first.time + ((x - edge) / (width - 2 * edge)) * span;
    onTouch(nearestTo(time, points)?.time);
  };
  const shown = points.find(({ time }) => time === touched) ?? last;
  return (
    <LeftToRight>
      <View
        role="img"
        aria-label={label}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        {...followPointer(touch, () => onTouch(undefined))}
      >
        <Svg width={width} height={height} pointerEvents="none">
          <Defs>
            <LinearGradient id={colors} gradientUnits="userSpaceOnUse" x1={0} y1={0} x2={0} y2={height}>
              <Stop offset={yOf(0) / height} stopColor={theme.increase} />
              <Stop offset={yOf(0) / height} stopColor={theme.decrease} />
            </LinearGradient>
          </Defs>
          <Path d={`M0 ${yOf(0)}H${width}`} stroke={theme.frame} strokeDasharray="3 3" />
          {others.length > 1 && (
            <Path
              d={line.lineY1()(others) ?? ''}
              fill="none"
              stroke={theme.secondarySub}
              strokeWidth={1.5}
              strokeDasharray="4 3"
            />
          )}
          {isDrawn && (
            <>
              <Path d={line([...points]) ?? ''} fill={`url(#${colors})`} opacity={0.12} />
              <Path
                d={line.lineY1()([...points]) ?? ''}
                fill="none"
                stroke={`url(#${colors})`}
                strokeWidth={1.5}
              />
            </>
          )}
          {touched !== undefined && <Path d={`M${xOf(shown.time)} 0V${height}`} stroke={theme.secondary} />}
          <Circle
            cx={xOf(shown.time)}
            cy={yOf(shown.value)}
            r={3}
            fill={shown.value < 0 ? theme.decrease : theme.increase}
          />
        </Svg>
      </View>
    </LeftToRight>
  );
};
