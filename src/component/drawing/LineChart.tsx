import { area, curveMonotoneX, line } from 'd3-shape';
import { useId } from 'react';
import { Text, View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { createVerticalScale } from './createVerticalScale';

/** Width of the drawing's coordinate system. Horizontal positions are thus also percentages. */
const width = 100;

/** Marks an event at one of the values with a letter. */
export interface ChartMarker {
  /** Index of the value. */
  at: number;
  color: string;
  letter: string;
  /** White by default. */
  letterColor?: string;
}

interface Props {
  /** In chronological order. The last one is the current value. */
  values: readonly number[];
  height: number;
  color: string;
  strokeWidth?: number;
  /** Draws a dot of this colour on the last value. */
  endColor?: string;
  /** Draws a dot on the value at this index instead. */
  dot?: { at: number; color: string };
  markers?: readonly ChartMarker[];
  /** A second line with the same period and unit. */
  compared?: { values: readonly number[]; color: string };
  /** Description for screen readers. Without it, they skip the chart. */
  label?: string;
}

const markerSize = 14;
const dotSize = 8;

/** A simple line chart as wide as its container. */
export const LineChart = ({ values, height, color, strokeWidth = 1.5, endColor, ...props }: Props) => {
  const { label, markers = [], compared } = props;
  const endDot = endColor ? { at: values.length - 1, color: endColor } : undefined;
  const dot = props.dot ?? endDot;
  const id = useId();
  const dotOrLineSpace = dot ? dotSize / 2 : strokeWidth;
  const padding = markers.length ? markerSize / 2 : dotOrLineSpace;
  // d3 calls scales with a value and its index. The horizontal position only depends on the index.
  const createXScale =
    ({ length }: readonly number[]) =>
    (_: number, index: number) =>
      (index / (length - 1)) * width;
  const x = createXScale(values);
  const y = createVerticalScale([...values, ...(compared?.values ?? [])], height, padding);
  return (
    <View {...(label === undefined ? { 'aria-hidden': true } : { role: 'img', 'aria-label': label })}>
      <LeftToRight>
        <View style={{ height, marginEnd: dot ? dotSize / 2 : 0 }}>
          {values.length > 1 && (
            <Svg width="100%" height={height} viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none">
              <Defs>
                <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
                  <Stop offset="0" stopColor={color} stopOpacity={0.2} />
                  <Stop offset="1" stopColor={color} stopOpacity={0} />
                </LinearGradient>
              </Defs>
              {compared && compared.values.length > 1 && (
                <Path
                  d={line<number>(createXScale(compared.values), y)(compared.values) ?? ''}
                  fill="none"
                  stroke={compared.color}
                  strokeWidth={1.5}
                  strokeDasharray="4 3"
                  vectorEffect="non-scaling-stroke"
                />
              )}
              <Path d={area<number>(x, height, y).curve(curveMonotoneX)(values) ?? ''} fill={`url(#${id})`} />
              <Path
                d={line<number>(x, y).curve(curveMonotoneX)(values) ?? ''}
                fill="none"
                stroke={color}
                strokeWidth={strokeWidth}
                strokeLinejoin="round"
                vectorEffect="non-scaling-stroke"
              />
            </Svg>
          )}
          {markers.map(({ at, color: backgroundColor, letter, letterColor = '#FFFFFF' }) => (
            <View
              key={at}
              style={{
                position: 'absolute',
                left: `${x(0, at)}%`,
                top: y(values[at] ?? 0) - markerSize / 2,
                width: markerSize,
                height: markerSize,
                marginLeft: -markerSize / 2,
                borderRadius: markerSize / 2,
                alignItems: 'center',
                justifyContent: 'center',
                backgroundColor,
              }}
            >
              <Text
                allowFontScaling={false}
                style={{ fontSize: 9, lineHeight: markerSize, fontWeight: '600', color: letterColor }}
              >
                {letter}
              </Text>
            </View>
          ))}
          {dot && values.length > 1 && (
            <View
              style={{
                position: 'absolute',
                left: `${x(0, dot.at)}%`,
                marginLeft: -dotSize / 2,
                top: y(values[dot.at] ?? 0) - dotSize / 2,
                width: dotSize,
                height: dotSize,
                borderRadius: dotSize / 2,
                backgroundColor: dot.color,
              }}
            />
          )}
        </View>
      </LeftToRight>
    </View>
  );
};
