import { memo, useMemo } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isAwaitingTrigger } from '@/bot/card/botState';
import { presentationOf } from '@/bot/card/presentations';
import { pointsWithProfit, profitCurve } from '@/bot/detail/profitCurve';
import { useHistoryChartsData } from '@/bot/futuresGrid/records/historyChart';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useIsRowVisible } from '@/component/list/rowVisibility';
import { CardLine, lineHeight } from './CardLine';

/** Bots that haven't started have no profit chart. */
export const hasProfitChart = (bot: ExchangeOrder): boolean =>
  presentationOf(bot)?.hasChart === true && !isAwaitingTrigger(bot);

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
  const hasHistory = points.length > 1;
  const lineColor = () => {
    // Without a history, the line is flat, and shows neither a gain nor a loss.
    if (!hasHistory || !totalProfit) return secondarySub;
    return totalProfit < 0 ? decrease : increase;
  };
  return (
    <View aria-hidden>
      {hasTitle && <Text style={style.name}>{st('word_profit')}</Text>}
      <View style={style.chartArea}>
        {(hasHistory || totalProfit !== 0) && (
          <CardLine
            hasZero
            points={points.map(({ time_block: time, profit }) => ({ time, value: Number(profit) }))}
            color={lineColor()}
          />
        )}
      </View>
    </View>
  );
});

const styles = createStyles((t) => ({
  name: { ...font.tag, color: t.secondary },
  chartArea: { height: lineHeight },
}));
