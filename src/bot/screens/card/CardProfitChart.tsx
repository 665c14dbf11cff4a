import { memo, useMemo } from 'react';
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { presentationOf } from '@/bot/card/presentations';
import { pointsWithProfit, profitCurve } from '@/bot/detail/profitCurve';
import { type ChartPoint, useHistoryChartsData } from '@/bot/futuresGrid/records/historyChart';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { useIsRowVisible } from '@/component/list/rowVisibility';

/** Bots that haven't started have no profit chart. */
export const hasProfitChart = (bot: ExchangeOrder): boolean =>
  presentationOf(bot)?.hasCurve === true && !isAwaitingTrigger(bot);

/** Size of the drawing, and the margin above and below its line. */
const [width, height, edge] = [100, 28, 2];
/** Line for new bots, which only have a current profit. */
const flatLine = `M0 ${height / 2}H${width}`;

const lineOf = (points: readonly ChartPoint[]): string => {
  const profits = points.map(({ profit }) => Number(profit));
  const [lowest, highest] = [Math.min(0, ...profits), Math.max(0, ...profits)];
  const [start, end] = [points[0]?.time_block ?? 0, points.at(-1)?.time_block ?? 0];
  const coordinates = points.map(({ time_block }, i) => {
    const x = ((time_block - start) / (end - start)) * width;
    const y = edge + ((highest - (profits[i] ?? 0)) / (highest - lowest || 1)) * (height - 2 * edge);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  });
  return `M${coordinates.join('L')}`;
};

interface Props {
  id: string;
  orderType: string;
  /** Shows a title, as there is another chart above. */
  hasTitle?: boolean;
}

/** Profit of a bot over time. Keeps its height while loading. */
export const CardProfitChart = memo(({ id, orderType, hasTitle }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase, decrease, secondarySub } = useTheme();
  const isActive = usePageActive();
  const isVisible = useIsRowVisible(id) && isActive;
  const chart = useHistoryChartsData({ orderId: id, orderType, isVisible });
  // The line ends with the profit at loading time: it doesn't follow live prices, unlike the figures.
  const points = useMemo(() => {
    const bot = chart && botWithProfit(id).read();
    return bot ? pointsWithProfit(profitCurve(chart, bot)) : [];
  }, [id, chart]);
  const totalProfit = Number(points.at(-1)?.profit ?? 0);
  return (
    <View aria-hidden>
      {hasTitle && <Text style={style.name}>{st('word_profit')}</Text>}
      <View style={style.chartArea}>
        {(points.length > 1 || totalProfit !== 0) && (
          <LeftToRight>
            <Svg width="100%" height={height} viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none">
              <Path
                d={points.length > 1 ? lineOf(points) : flatLine}
                fill="none"
                stroke={
                  points.length > 1 && totalProfit ? (totalProfit < 0 ? decrease : increase) : secondarySub
                }
                strokeWidth={1.5}
                vectorEffect="non-scaling-stroke"
              />
            </Svg>
          </LeftToRight>
        )}
      </View>
    </View>
  );
});

const styles = createStyles((t) => ({
  name: { ...font.tag, color: t.secondary },
  chartArea: { height },
}));
