import { area } from 'd3-shape';
import { useId, useState } from 'react';
import { type GestureResponderEvent, Text, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { faceOf } from '@/bot/card/faces';
import { num, percentText, unknown } from '@/bot/card/figureTexts';
import type { RecordKey, TabProps } from '@/bot/detail/BotDetail';
import { profitCurve } from '@/bot/detail/profitCurve';
import { profitOf } from '@/bot/detail/profits';
import { useHistoryChartsData } from '@/bot/futuresGrid/records/historyChart';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { FigureGrid } from '@/component/list/FigureGrid';
import { DateUtils } from '@/network/date/DateUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { recordsOf } from '../records/recordsOf';

const height = 140;
/** The line does not touch the edges. */
const edge = 8;

/** What happens again and again, so that each point has a number of them. */
const counts: ReadonlySet<RecordKey> = new Set(['trades', 'parts', 'rounds', 'rebalances']);

/** What a bot has gained over time. It tells of the point under the finger, and of this moment while there is none. */
export const ProfitChart = ({ bot, isVisible }: TabProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const { $st } = useTranslators();
  const [width, setWidth] = useState(0);
  const [touched, setTouched] = useState<number>();
  const colors = useId();
  const { id: orderId, orderType, isPublished } = bot;
  const chart = useHistoryChartsData({ orderId, orderType, isVisible, isPublished });
  const points = profitCurve(chart, bot);
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last) return null;

  const profits = points.map(({ profit }) => Number(profit));
  const [lowest, highest] = [Math.min(0, ...profits), Math.max(0, ...profits)];
  const span = last.time_block - first.time_block || 1;
  const xOf = (time: number) => edge + ((time - first.time_block) / span) * (width - 2 * edge);
  const yOf = (profit: number) =>
    highest === lowest ? height / 2 : edge + ((highest - profit) / (highest - lowest)) * (height - 2 * edge);
  const line = area<(typeof points)[number]>()
    .x(({ time_block }) => xOf(time_block))
    .y0(yOf(0))
    .y1(({ profit }) => yOf(Number(profit)));

  const touch = ({ nativeEvent }: GestureResponderEvent) => {
    const distance = ({ time_block }: (typeof points)[number]) =>
      Math.abs(xOf(time_block) - nativeEvent.locationX);
    setTouched(points.reduce((best, point) => (distance(point) < distance(best) ? point : best)).time_block);
  };
  const shown = points.find(({ time_block }) => time_block === touched) ?? last;
  const total = faceOf(bot)?.total?.(bot);
  const coin = bot.exchangeGridV4FuturesOrder?.locked_order ? 'USDT' : (total?.unit ?? bot.quote);
  const decimals = coin === 'USDT' ? { precision: 2, pad: true } : { precision: 8 };
  const { time_block, balance, profit, balancePercent, transactions } = shown;
  const counted = recordsOf(bot).find(({ key }) => counts.has(key));
  const told =
    profitOf(orderType).curve === 'worth'
      ? {
          title: $st('grid_pro_line_balance'),
          value: balance ? num(balance, { coin, ...decimals }) : unknown,
        }
      : {
          title: $st('grid_total_profit_pro'),
          value: num(profit, { coin, sign: 'always', ...decimals }),
        };
  return (
    <View style={style.chart}>
      <View style={style.head}>
        <Text style={style.title}>{$st('bot_detail_curve')}</Text>
        <Text style={style.time}>{DateUtils.dateFormatter(time_block * 1000, 'MONTH_MINUTE')}</Text>
      </View>
      <FigureGrid
        figures={[
          told,
          {
            title: $st('grid_pro_line_profit'),
            value: percentText(new SafeDecimal(balancePercent).times(100).toNumber()),
          },
          ...(counted && touched !== undefined ? [{ title: counted.title, value: num(transactions) }] : []),
        ]}
      />
      <LeftToRight>
        <View
          role="img"
          aria-label={$st('bot_detail_curve')}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          onStartShouldSetResponder={() => true}
          onResponderGrant={touch}
          onResponderMove={touch}
          onResponderRelease={() => setTouched(undefined)}
          onResponderTerminate={() => setTouched(undefined)}
        >
          <Svg width={width} height={height} pointerEvents="none">
            <Defs>
              <LinearGradient id={colors} gradientUnits="userSpaceOnUse" x1={0} y1={0} x2={0} y2={height}>
                <Stop offset={yOf(0) / height} stopColor={theme.increase} />
                <Stop offset={yOf(0) / height} stopColor={theme.decrease} />
              </LinearGradient>
            </Defs>
            <Path d={`M0 ${yOf(0)}H${width}`} stroke={theme.frame} strokeDasharray="3 3" />
            {/* Before the way there is known, there is only where it has led. */}
            {chart && (
              <>
                <Path d={line(points) ?? ''} fill={`url(#${colors})`} opacity={0.12} />
                <Path
                  d={line.lineY1()(points) ?? ''}
                  fill="none"
                  stroke={`url(#${colors})`}
                  strokeWidth={1.5}
                />
              </>
            )}
            {touched !== undefined && (
              <Path d={`M${xOf(shown.time_block)} 0V${height}`} stroke={theme.secondary} />
            )}
            <Circle
              cx={xOf(shown.time_block)}
              cy={yOf(Number(shown.profit))}
              r={3}
              fill={Number(shown.profit) < 0 ? theme.decrease : theme.increase}
            />
          </Svg>
        </View>
      </LeftToRight>
    </View>
  );
};

const styles = createStyles((t) => ({
  chart: { gap: 12 },
  head: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 16 },
  time: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
}));
