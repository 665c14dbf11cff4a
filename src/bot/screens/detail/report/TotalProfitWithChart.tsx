import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { hasNeverTraded } from '@/bot/card/botState';
import { amountFigure, profitFigure } from '@/bot/card/figureTexts';
import type { RecordKey, TabProps } from '@/bot/detail/BotDetail';
import { chartPointsInDollars } from '@/bot/detail/dollarProfit';
import { chartFundsOf, pointsWithProfit, profitCurve } from '@/bot/detail/profitCurve';
import { profitRulesOf } from '@/bot/detail/profits';
import { type ChartPoint, useHistory } from '@/bot/futuresGrid/records/historyChart';
import { ProfitChart, profitChartHeight } from '@/bot/screens/components/ProfitChart';
import { recordsOf } from '@/bot/screens/detail/records/recordsOf';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { DateUtils } from '@/network/date/DateUtils';
import { BotStateRow, type UnitProps } from './BotStateRow';
import { useFiatProfitText } from './useFiatProfitText';

/** 1% of the investment. The chart's scale covers at least this amount, so that tiny profits look tiny. */
const onePercentOf = (points: readonly ChartPoint[]) => {
  // Despite its name, `balancePercent` is the profit as a fraction of the investment.
  const point = points.find(({ profit, balancePercent }) => Number(profit) && balancePercent);
  return point && Math.abs(Number(point.profit) / point.balancePercent / 100);
};

/**
 * Each point of the chart has the number of records since the previous one. These are the kinds of records that it counts. While
 * the user touches a point, the title shows that number: "5 Mar, 10:00 · Trades 3".
 */
const countedRecords: ReadonlySet<RecordKey> = new Set(['trades', 'parts', 'rounds', 'rebalances']);

const moneyText = (amount: string, coin: string) => {
  // Only the formatted amount is used, so the title is empty.
  const { value, unit = '' } = amountFigure('', Number(amount), coin);
  return `${value} ${unit}`;
};

interface Props extends TabProps, UnitProps {
  total: Figure;
  /** Shows the profit chart, unless the bot hasn't started yet. */
  hasProfitChart: boolean;
}

/**
 * Total profit of a bot with its chart. While the user touches the chart, the figures show that time (`point`) instead of the
 * current values (`total`).
 */
export const TotalProfitWithChart = ({ bot, isVisible, total, hasProfitChart, inDollars, onUnit }: Props) => {
  const num = useNum();
  const st = useStr();
  const style = useStyle(styles);
  const [selectedTime, setSelectedTime] = useState<number>();
  const { id: orderId, orderType, isPublished } = bot;
  const hasChart = hasProfitChart && !hasNeverTraded(bot);
  const { data: chart, error } = useHistory({
    orderId,
    orderType,
    isVisible: isVisible && hasChart,
    isPublished,
    funds: chartFundsOf(bot),
  });
  const curve = profitCurve(chart, bot);
  const points = pointsWithProfit(inDollars ? chartPointsInDollars(curve, chart, bot) : curve);
  const isFlat = new Set(points.map(({ profit }) => Number(profit))).size < 2;
  const isChartLoading = !chart && !error;
  const point = points.find(({ time_block }) => time_block === selectedTime);
  const countedSection = recordsOf(bot).find(({ key }) => countedRecords.has(key));
  const figureAt = ({ time_block, transactions, profit, balancePercent }: ChartPoint) => {
    const time = DateUtils.dateFormatter(time_block * 1000, 'MONTH_MINUTE');
    const figureTitle = countedSection ? `${time} · ${countedSection.title} ${num(transactions)}` : time;
    return profitFigure(figureTitle, Number(profit), total.unit ?? bot.quote, balancePercent * 100);
  };
  const displayedFigure = point ? figureAt(point) : total;
  // An ended bot holds nothing any more.
  const latestPoint = bot.isRunning ? curve.at(-1) : undefined;
  const balance = (point ?? latestPoint)?.balance;
  // In the charts of some types, such as futures grids, `balance` is the investment instead. That isn't shown here.
  const isBalanceValue = profitRulesOf(orderType).chartBalance === 'value';
  const balanceText =
    isBalanceValue && chart && balance && !inDollars
      ? `${st('grid_pro_line_balance')} ${moneyText(balance, total.unit ?? bot.quote)}`
      : undefined;
  const { title, value, unit, percent, since, tone = 'plain' } = displayedFigure;
  const fiatProfit = useFiatProfitText(bot, total.unit, isVisible);
  // `since` is a text such as "since reinvesting". Bots whose interest is still pending have it as their title already.
  const details = [since !== title && since, !point && fiatProfit, balanceText].filter(Boolean).join(' · ');
  return (
    <View style={style.outcome}>
      <BotStateRow bot={bot} inDollars={inDollars} onUnit={onUnit} />
      <View>
        <Text style={style.caption}>{title}</Text>
        <ShrinkingText style={[style.total, style[tone]]}>
          {value}
          {unit !== undefined && <Text style={style.unit}>{` ${unit}`}</Text>}
        </ShrinkingText>
        {(percent !== undefined || details !== '') && (
          <Text style={style.caption}>
            <Text style={style[tone]}>{percent}</Text>
            {percent !== undefined && details !== '' && ' · '}
            {details}
          </Text>
        )}
      </View>
      {/* Flat charts are hidden, such as those of new bots. While the chart is loading, its place stays empty. */}
      {hasChart && (!isFlat || isChartLoading) && (
        <View style={style.place}>
          {chart && (
            <ProfitChart
              label={st('bot_detail_curve')}
              points={points.map((chartPoint) => ({
                time: chartPoint.time_block,
                value: Number(chartPoint.profit),
              }))}
              minRange={onePercentOf(points)}
              touched={selectedTime}
              onTouch={setSelectedTime}
            />
          )}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  outcome: { gap: 12 },
  caption: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  total: { ...font.figure, fontWeight: '600', fontVariant: ['tabular-nums'] },
  unit: { fontSize: 16, fontWeight: '400', color: t.secondary },
  place: { height: profitChartHeight },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
}));
