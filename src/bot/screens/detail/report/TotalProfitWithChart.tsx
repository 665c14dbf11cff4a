import { useState } from 'react';
import { Text, View } from 'react-native';
import { type FormatNum, useNum } from '@/base/texts/numbers';
import { type Translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { hasNeverStarted } from '@/bot/card/botState';
import { amountFigure, profitFigure } from '@/bot/card/figureTexts';
import type { RecordKey, TabProps } from '@/bot/detail/BotDetail';
import { chartFundsOf } from '@/bot/detail/chartFunds';
import { chartPointsInDollars } from '@/bot/detail/dollarProfit';
import { pointsWithProfit, profitCurve } from '@/bot/detail/profitCurve';
import { profitRulesOf } from '@/bot/detail/profits';
import { type ChartPoint, useHistory } from '@/bot/futuresGrid/records/historyChart';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ProfitChart, profitChartHeight } from '@/bot/screens/components/ProfitChart';
import { recordsOf } from '@/bot/screens/detail/records/recordsOf';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { DateUtils } from '@/network/date/DateUtils';
import { BotStateRow, type UnitProps } from './BotStateRow';
import { useFiatProfitText } from './useFiatProfitText';

/** Profit at a point of the chart as a fraction of the investment, despite the name of its field: 0.05 is 5%. */
const returnAt = ({ balancePercent }: ChartPoint) => balancePercent;

/** 1% of the investment. The chart's scale covers at least this amount, so that tiny profits look tiny. */
const onePercentOf = (points: readonly ChartPoint[]) => {
  const pointWithProfit = points.find((point) => Number(point.profit) && returnAt(point));
  if (!pointWithProfit) return undefined;
  // A profit of 5 USDT with a return of 0.05 means an investment of 100 USDT.
  const investment = Math.abs(Number(pointWithProfit.profit) / returnAt(pointWithProfit));
  return investment / 100;
};

/** Each point of the chart has the number of these records since the previous point, in its field `transactions`. */
const countedRecords: ReadonlySet<RecordKey> = new Set(['trades', 'parts', 'rounds', 'rebalances']);

/** Total profit at a point of the chart. The title is its time, with the number of trades if known: "5 Mar, 10:00 · Trades 3". */
const figureAt = (point: ChartPoint, bot: ExchangeOrder, coin: string, num: FormatNum): Figure => {
  const time = DateUtils.dateFormatter(point.time_block * 1000, 'MONTH_MINUTE');
  const countedSection = recordsOf(bot).find(({ key }) => countedRecords.has(key));
  const title = countedSection ? `${time} · ${countedSection.title} ${num(point.transactions)}` : time;
  return profitFigure(title, Number(point.profit), coin, returnAt(point) * 100);
};

/** Total value of the bot at a point of the chart, such as "Balance 105.20 USDT". Undefined if unknown. */
const balanceTextAt = (point: ChartPoint | undefined, bot: ExchangeOrder, coin: string, st: Translate) => {
  // In the charts of some types, such as futures grids, `balance` is the investment instead.
  const hasValue = profitRulesOf(bot.orderType).chartBalance === 'value';
  if (!hasValue || !point?.balance) return undefined;
  const { title, value, unit = '' } = amountFigure(st('grid_pro_line_balance'), Number(point.balance), coin);
  return `${title} ${value} ${unit}`;
};

interface Props extends TabProps, UnitProps {
  total: Figure;
  /** Shows the profit chart, unless the bot hasn't started yet. */
  hasProfitChart: boolean;
}

/**
 * Total profit of a bot with its chart: the current one (`total`), or that of the touched point while the user touches the chart.
 */
export const TotalProfitWithChart = ({ bot, isVisible, total, hasProfitChart, inDollars, onUnit }: Props) => {
  const num = useNum();
  const st = useStr();
  const style = useStyle(styles);
  const [touchedTime, setTouchedTime] = useState<number>();
  const { id: orderId, orderType, isPublished } = bot;
  const hasChart = hasProfitChart && !hasNeverStarted(bot);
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
  const coin = total.unit ?? bot.quote;
  const touchedPoint = points.find(({ time_block }) => time_block === touchedTime);
  const displayedFigure = touchedPoint ? figureAt(touchedPoint, bot, coin, num) : total;
  const { title, value, unit, percent, since, tone = 'plain' } = displayedFigure;
  // An ended bot holds nothing any more.
  const latestPoint = bot.isRunning ? curve.at(-1) : undefined;
  // `chartPointsInDollars` only converts the profit, so there is no balance in dollars.
  const balanceText =
    chart && !inDollars ? balanceTextAt(touchedPoint ?? latestPoint, bot, coin, st) : undefined;
  const fiatProfit = useFiatProfitText(bot, total.unit, isVisible);
  const details = [
    // A text such as "since reinvesting". While interest is pending, it repeats the title.
    since === title ? undefined : since,
    // Only known for the current profit.
    touchedPoint ? undefined : fiatProfit,
    balanceText,
  ]
    .filter(Boolean)
    .join(' · ');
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
              touched={touchedTime}
              onTouch={setTouchedTime}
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
