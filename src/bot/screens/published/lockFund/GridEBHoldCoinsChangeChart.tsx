/*
 * Draws a stacked bar chart from shares that its caller has already reduced to a few evenly
 * distributed points. The first layout reports the view's width, which is kept as state; the width
 * of the bars and the length of the level lines follow from it, while the height is fixed. Each
 * bar is a full-height background with the base coin's part painted over it from the bottom, so
 * the uncovered rest stands for the quote coin. All bars of one colour are joined into a single
 * path.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { HoldingShare } from '@/bot/published/lockFund/coinHolding';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { DateUtils } from '@/network/date/DateUtils';

const height = 120;
/** Horizontal lines with labels, as fractions of the chart's height. */
const levels = [0.25, 0.5, 0.75, 1];
/** Space for the labels next to the bars. */
const margin = 40;

/** Share of the base coin in a grid's value over time. */
export const GridEBHoldCoinsChangeChart = ({
  shares,
  label,
}: {
  shares: readonly HoldingShare[];
  label: string;
}) => {
  const num = useNum();
  const theme = useTheme();
  const style = useStyle(styles);
  const [width, setWidth] = useState(0);
  // Before the first layout `width` is 0, and `Math.max` keeps the step at 0 instead of negative.
  // With a width of 360 and 16 shares, the step is 320 / 16 = 20: bars of 14 with gaps of 6.
  // `shares` must not be empty, or this divides by zero; GridEBHoldCoinsChange renders the chart
  // for two or more.
  const step = Math.max(0, width - margin) / shares.length;
  /** Path of a bar, which takes 70% of `step`; the rest is a gap. `from` and `to` are fractions of the chart's height. */
  const bar = (i: number, from: number, to: number) =>
    `M${i * step} ${height * (1 - from)}V${height * (1 - to)}h${step * 0.7}V${height * (1 - from)}Z`;
  // With a single share, both entries would be the same object and their texts would get the same
  // key.
  const firstAndLast = [shares[0], shares.at(-1)];
  return (
    <LeftToRight>
      <View role="img" aria-label={label} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        <Svg width={width} height={height} style={style.bars}>
          <Path d={shares.map((_, i) => bar(i, 0, 1)).join('')} fill={theme.fill} />
          <Path d={shares.map(({ base }, i) => bar(i, 0, base)).join('')} fill={theme.secondary} />
          <Path
            d={levels.map((level) => `M0 ${height * (1 - level)}H${width - margin}`).join('')}
            stroke={theme.frame}
            strokeDasharray="3 3"
          />
        </Svg>
        {levels.map((level) => (
          <Text key={level} style={[style.text, style.level, { top: height * (1 - level) }]}>
            {num(level, { style: 'percent' })}
          </Text>
        ))}
        <View style={style.times}>
          {firstAndLast.map(
            (sharesAtTime) =>
              sharesAtTime && (
                <Text key={sharesAtTime.time} style={style.text}>
                  {DateUtils.dateFormatter(sharesAtTime.time * 1000, 'YEAR_DAY')}
                </Text>
              ),
          )}
        </View>
      </View>
    </LeftToRight>
  );
};

/**
 * `bars` moves the drawing down by 8, but not the absolutely positioned labels. The line for 0.5
 * is thus at 68, while its label starts at 60.
 */
const styles = createStyles((t) => ({
  bars: { marginTop: 8 },
  text: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
  level: { position: 'absolute', right: 0 },
  times: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 4, marginRight: margin },
}));
