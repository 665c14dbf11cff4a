/*
 * Draws the accumulated rebates as one line per kind plus a line for the total. The history is
 * loaded for a range of days and summed up day by day, then `Lines` scales it to the measured
 * width. Touching or hovering selects a day, which adds a vertical line, dots and a `Marker` with
 * the amounts. Lines, dots, marker and legend share one filtered list of series, so their colors
 * and titles agree.
 */
import { line } from 'd3-shape';
import { useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Legend } from '@/component/drawing/Legend';
import { trackPointer } from '@/component/drawing/trackPointer';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { ChartColor, rebateKinds } from '@/rewards/referrals/products';
import { useRebateHistory } from '@/rewards/referrals/rebates';
import { accumulateRebates, chartRange, type RebateTotals } from '@/rewards/referrals/rebateTotals';
import { Section } from './Section';

/**
 * With a vertical padding of 20, the values have 100 of the 140 units: zero lies at y = 120 and
 * the highest total at y = 20. If that total is 200, a value of 50 lies at 120 - 25 = 95.
 */
const height = 140;
const [horizontalPadding, verticalPadding] = [16, 20];

/** The total, followed by the kinds of rebates. Drawn in reverse order, so that the total is on top. */
const series = [
  {
    title: 'rebate_lineChart_desc_total',
    color: ChartColor.total,
    valueOf: ({ total }: RebateTotals) => total,
  } as const,
  ...rebateKinds.map(({ title, color }, index) => ({
    title,
    color,
    // Finds the amount by position, so the `kinds` of a day must be in the order of `rebateKinds`.
    // A missing entry counts as 0.
    valueOf: ({ kinds }: RebateTotals) => kinds[index] ?? 0,
  })),
];

interface MarkerProps {
  day: RebateTotals;
  lines: typeof series;
  /** Shows the totals at the right edge instead of the left one. */
  isAtRight: boolean;
}

/** Rebates up to the selected day, on the other side of the chart so that they don't cover that day. */
const Marker = ({ day, lines, isAtRight }: MarkerProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const { year_day } = useDateFormatter();
  // The parts are split by hand to get midnight in local time. `new Date` would read a plain date
  // as UTC, which is still the previous day in zones west of it. `Date` counts months from 0, so
  // "03" becomes 2.
  const [year = 0, month = 1, date] = day.date.split('-').map(Number);
  return (
    <View
      pointerEvents="none"
      style={[style.marker, isAtRight ? { right: horizontalPadding } : { left: horizontalPadding }]}
    >
      <Text style={style.date}>{year_day(new Date(year, month - 1, date).getTime())}</Text>
      {lines.map(({ title, color, valueOf }) => (
        <View key={title} style={style.entry}>
          <View style={[style.dot, { backgroundColor: color }]} />
          <Text aria-label={`${st(title)} ${valueText(valueOf(day))}`} style={style.value}>
            {valueText(valueOf(day))}
          </Text>
        </View>
      ))}
    </View>
  );
};

/**
 * Needs at least two days, which `RebateLineChart` checks. The selection is kept here, so moving
 * the pointer doesn't render the outer component again.
 */
const Lines = ({ days }: { days: readonly RebateTotals[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { frame, bg } = useTheme();
  // Stays 0 until the first layout. Nothing is drawn before that, because the step between days
  // would be negative.
  const [width, setWidth] = useState(0);
  const [selectedIndex, selectIndex] = useState<number>();
  const lastDay = days.at(-1);
  // Totals never fall, so a kind with 0 on the last day was at 0 all along and would only draw
  // over the base line.
  const lines = series.filter(({ valueOf }) => lastDay && valueOf(lastDay) > 0);
  // For a width of 332 and 7 days this is (332 - 32) / 6 = 50, which puts the days at x = 16, 66
  // and so on up to 316. A single day would divide by 0.
  const step = (width - 2 * horizontalPadding) / (days.length - 1);
  const xOf = (index: number) => horizontalPadding + index * step;
  // The totals only grow, so the last one is the highest.
  const yOf = (value: number) =>
    height - verticalPadding - (value / (lastDay?.total || 1)) * (height - 2 * verticalPadding);
  const selectDayAt = (x: number) => {
    // Picks the nearest day: with a step of 50, x = 130 gives 2.28 and so index 2. The limits
    // below keep a pointer in the padding or beyond the edge on the first or last day, so x = 350
    // gives 7 and becomes 6.
    const index = Math.round((x - horizontalPadding) / step);
    selectIndex(Math.max(0, Math.min(days.length - 1, index)));
  };
  // Compared with undefined because index 0 is a valid choice. If newer data has fewer days, the
  // index may point past the end; `day` is then undefined and no marker is drawn.
  const day = selectedIndex === undefined ? undefined : days[selectedIndex];
  // The marker moves to the right for days in the first half: of 7 days, indexes 0 to 3 put it at
  // the right and 4 to 6 at the left. SVG paints later elements over earlier ones, hence the
  // reversed order of the lines.
  return (
    <View style={style.chart}>
      <LeftToRight>
        <View
          role="img"
          aria-label={st('rebate_trend')}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          {...trackPointer(selectDayAt)}
          style={{ height }}
        >
          {width > 0 && (
            <Svg width={width} height={height} pointerEvents="none">
              <Path
                d={`M${horizontalPadding} ${yOf(0)}H${width - horizontalPadding}`}
                stroke={frame}
                strokeDasharray="3 3"
              />
              {lines.toReversed().map(({ title, color, valueOf }) => (
                <Path
                  key={title}
                  d={
                    line<RebateTotals>()
                      .x((_, index) => xOf(index))
                      .y((totals) => yOf(valueOf(totals)))([...days]) ?? ''
                  }
                  fill="none"
                  stroke={color}
                  strokeWidth={2}
                  strokeLinejoin="round"
                />
              ))}
              {day && selectedIndex !== undefined && (
                <>
                  <Path d={`M${xOf(selectedIndex)} 0V${height}`} stroke={frame} />
                  {lines.map(({ title, color, valueOf }) => (
                    <Circle
                      key={title}
                      cx={xOf(selectedIndex)}
                      cy={yOf(valueOf(day))}
                      r={4}
                      fill={color}
                      stroke={bg}
                      strokeWidth={1.5}
                    />
                  ))}
                </>
              )}
            </Svg>
          )}
          {day && selectedIndex !== undefined && (
            <Marker day={day} lines={lines} isAtRight={selectedIndex < days.length / 2} />
          )}
        </View>
      </LeftToRight>
      <View style={style.legend}>
        <Legend items={lines.map(({ title, color }) => ({ title: st(title), color }))} />
      </View>
    </View>
  );
};

/** Chart of the accumulated rebates, in total and by product. Touching or hovering over a day shows its values. */
export const RebateLineChart = () => {
  const st = useStr();
  // Dates without a time, so that the query stays the same between renders.
  const [start, end] = chartRange(now());
  const { history, loading } = useRebateHistory(start, end);
  // Calculated again only if the history or the end of the range changes. While the history is
  // missing, an empty list is summed up, so the hook can run before the early returns.
  const days = useMemo(() => accumulateRebates(history ?? [], end), [history, end]);
  if (!history && loading)
    return (
      <Section title={st('rebate_trend')}>
        <SkeletonCard height={height} />
      </Section>
    );
  // Without rebates, after an error, or if an amount is unknown.
  if (days.length < 2) return null;
  return (
    <Section title={st('rebate_trend')}>
      <Lines days={days} />
    </Section>
  );
};

/**
 * The negative margin cancels the padding of `Section`, so the touch area reaches its edges. The
 * same 16 units are added back inside the drawing and the legend, so change them together with
 * that padding.
 */
const styles = createStyles((t) => ({
  chart: { marginHorizontal: -horizontalPadding },
  legend: { paddingHorizontal: horizontalPadding },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  marker: {
    position: 'absolute',
    top: 0,
    gap: 2,
    padding: 8,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.frame,
    backgroundColor: t.card,
  },
  date: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: {
    ...font.tag,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
