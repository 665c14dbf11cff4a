import { area } from 'd3-shape';
import { useState } from 'react';
import { View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { createVerticalScale } from './createVerticalScale';
import { trackPointer } from './trackPointer';

const height = 140;
/** Padding in pixels. */
const edge = 4;

interface Props {
  label: string;
  /** One value per day. */
  values: readonly number[];
  /** Bars for daily profits, a line for balances. */
  kind: 'bars' | 'line';
  /** A second line with the same unit. Bars ignore it. */
  compared?: readonly number[];
  /** Further values that the scale must include, such as those of an axis. */
  levels?: readonly number[];
  /** Colours of both lines, for charts with a legend. */
  colors?: readonly [string, string];
  /** Index of the selected day. */
  chosen: number;
  onSelectIndex: (index: number) => void;
}

/** A chart of daily values. Touching or pointing at a day selects it. */
export const DayChart = (props: Props) => {
  const { label, values, kind, compared = [], levels = [], colors, chosen, onSelectIndex } = props;
  const theme = useTheme();
  const [mainColor, comparedColor] = colors ?? [theme.accent, theme.secondary];
  const [width, setWidth] = useState(0);
  const isBars = kind === 'bars';
  // Bars start at 0.
  const barStart = isBars ? [0] : [];
  const allValues = [...barStart, ...values, ...compared, ...levels];
  const step = width / (values.length || 1);
  const toY = createVerticalScale(allValues, height, edge);
  const middleOf = (index: number) => (index + 0.5) * step;
  const selectDayAt = (x: number) =>
    onSelectIndex(Math.max(0, Math.min(values.length - 1, Math.floor(x / step))));
  // The area below a line. `areaBelow.lineY1()` draws only the line.
  const areaBelow = area<number>()
    .x((_, index) => middleOf(index))
    .y0(height)
    .y1(toY);
  const barPath = (value: number, index: number) =>
    `M${middleOf(index) - step * 0.3} ${toY(0)}V${toY(value)}h${step * 0.6}V${toY(0)}Z`;
  const barsOf = (isIncluded: (value: number) => boolean) =>
    values.map((value, index) => (isIncluded(value) ? barPath(value, index) : '')).join('');
  return (
    <LeftToRight>
      <View
        role="img"
        aria-label={label}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        {...trackPointer(selectDayAt)}
      >
        <Svg width={width} height={height} pointerEvents="none">
          <Rect x={chosen * step} width={step} height={height} fill={theme.frame} opacity={0.5} />
          {isBars ? (
            <>
              <Path d={`M0 ${toY(0)}H${width}`} stroke={theme.frame} strokeDasharray="3 3" />
              <Path d={barsOf((value) => value > 0)} fill={theme.increase} />
              <Path d={barsOf((value) => value < 0)} fill={theme.decrease} />
            </>
          ) : (
            <>
              <Path d={areaBelow([...values]) ?? ''} fill={mainColor} opacity={colors ? 0.16 : 0.08} />
              <Path
                d={areaBelow.lineY1()([...values]) ?? ''}
                fill="none"
                stroke={mainColor}
                strokeWidth={colors ? 2 : 1.5}
              />
              {compared.length > 0 && (
                <Path
                  d={areaBelow.lineY1()([...compared]) ?? ''}
                  fill="none"
                  stroke={comparedColor}
                  strokeWidth={1.5}
                  strokeDasharray={colors ? undefined : '4 3'}
                />
              )}
            </>
          )}
        </Svg>
      </View>
    </LeftToRight>
  );
};
