import { area } from 'd3-shape';
import { useState } from 'react';
import { View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { followPointer } from './followPointer';
import { heightScale } from './heightScale';

const height = 140;
/** What is drawn doesn't touch the edges. */
const edge = 4;

interface Props {
  label: string;
  /** One a day. */
  values: readonly number[];
  /** Profits stand on their own, what is held goes on from day to day. */
  kind: 'bars' | 'line';
  /** Another line for comparison, in the same unit. */
  compared?: readonly number[];
  /** Values that have their place in it, too: those of an axis. */
  levels?: readonly number[];
  /** Of the line, and of what it is compared with, where a legend tells them apart. */
  colors?: readonly [string, string];
  chosen: number;
  onSelectIndex: (index: number) => void;
}

/** Days side by side. A finger or a mouse on one of them chooses it. */
export const DayChart = (props: Props) => {
  const { label, values, kind, compared = [], levels = [], colors, chosen, onSelectIndex } = props;
  const theme = useTheme();
  const [own, other] = colors ?? [theme.accent, theme.secondary];
  const [width, setWidth] = useState(0);
  const isBars = kind === 'bars';
  const drawn = [...(isBars ? [0] : []), ...values, ...compared, ...levels];
  const step = width / (values.length || 1);
  const yOf = heightScale(drawn, height, edge);
  const middleOf = (index: number) => (index + 0.5) * step;
  const touch = (x: number) => onSelectIndex(Math.max(0, Math.min(values.length - 1, Math.floor(x / step))));
  const line = area<number>()
    .x((_, index) => middleOf(index))
    .y0(height)
    .y1(yOf);
  const barsOf = (isMeant: (value: number) => boolean) =>
    values
      .map((value, index) =>
        isMeant(value)
          ? `M${middleOf(index) - step * 0.3} ${yOf(0)}V${yOf(value)}h${step * 0.6}V${yOf(0)}Z`
          : '',
      )
      .join('');
  return (
    <LeftToRight>
      <View
        role="img"
        aria-label={label}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        {...followPointer(touch)}
      >
        <Svg width={width} height={height} pointerEvents="none">
          <Rect x={chosen * step} width={step} height={height} fill={theme.frame} opacity={0.5} />
          {isBars ? (
            <>
              <Path d={`M0 ${yOf(0)}H${width}`} stroke={theme.frame} strokeDasharray="3 3" />
              <Path d={barsOf((value) => value > 0)} fill={theme.increase} />
              <Path d={barsOf((value) => value < 0)} fill={theme.decrease} />
            </>
          ) : (
            <>
              <Path d={line([...values]) ?? ''} fill={own} opacity={colors ? 0.16 : 0.08} />
              <Path
                d={line.lineY1()([...values]) ?? ''}
                fill="none"
                stroke={own}
                strokeWidth={colors ? 2 : 1.5}
              />
              {compared.length > 0 && (
                <Path
                  d={line.lineY1()([...compared]) ?? ''}
                  fill="none"
                  stroke={other}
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
