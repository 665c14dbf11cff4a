import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { percentText, unknownText } from '@/bot/card/figureTexts';
import { historyChart } from '@/bot/futuresGrid/records/historyChart';
import { useBTCPerformance } from '@/bot/published/bitcoinReturns';
import { publishedReturns } from '@/bot/published/periods';
import { type PublishedBot, returnCoinOf } from '@/bot/published/publishedBot';
import { returnCurve, type ReturnPoint } from '@/bot/published/returnCurve';
import { ProfitChart, profitChartHeight } from '@/bot/screens/components/ProfitChart';
import { Legend } from '@/component/drawing/Legend';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { closestTo } from '@/network/clock/closestTo';
import { DateUtils } from '@/network/date/DateUtils';
import { isDollar } from '@/network/edition/dollarCoins';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';

/** Includes labels and legend, so that the page does not jump when the chart has loaded. */
export const lineChartHeight = profitChartHeight + 48;

interface Props {
  bot: PublishedBot;
  /** 0 for the bot's whole lifetime. */
  days: number;
  /** Show returns in dollars, including price changes of the bot's own coin. */
  inDollars: boolean;
  isVisible: boolean;
}

const lineOf = (points: readonly ReturnPoint[]) => points.map(({ time, gain }) => ({ time, value: gain }));

/** `gain` is a fraction: 0.05 is 5%. */
const returnText = (gain?: number) => (gain === undefined ? unknownText : percentText(gain * 100));

/** Return of a bot over time, compared to bitcoin. Touching the chart shows the values of that moment. */
export const CopyBotLineChart = ({ bot, days, inDollars, isVisible }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase, decrease, secondary } = useTheme();
  const [selectedTime, setSelectedTime] = useState<number>();
  const { order } = bot;
  const { id: orderId, orderType } = order;
  const { data, error, refetch } = useQuery({
    ...historyChart({ orderId, orderType, period: days || undefined, isPublished: true }),
    enabled: isVisible,
  });
  const points = data ? returnCurve(data, order, { isWholeLife: days === 0, inDollars }) : [];
  const [first, last] = [points[0], points.at(-1)];
  // Compares both over exactly the same period.
  const bitcoin = useBTCPerformance({
    start: first?.time ?? 0,
    end: order.isRunning ? undefined : last?.time,
    // Returns in other coins can't be compared to a dollar price.
    enabled: isVisible && first !== undefined && (inDollars || isDollar(returnCoinOf(bot))),
  });
  const retry = () => {
    void refetch();
    // The total return is loaded separately, and has probably failed, too.
    void queries.refresh(publishedReturns(bot).key);
  };
  if (!data)
    return (
      <View style={style.place}>
        {error ? (
          <InlineRetry showImage={false} text={st('public_bot_curve_failed')} error={error} onRetry={retry} />
        ) : (
          <LoadingView size={24} />
        )}
      </View>
    );
  if (!first || !last) return null;
  const endPoints = first === last ? [first] : [first, last];
  const selectedPoint = points.find(({ time }) => time === selectedTime) ?? last;
  const botSeries = {
    title: st(orderType === ExchangeOrderType.futuresLite ? 'word_position' : 'public_bot_bot_line'),
    value: returnText(selectedPoint.gain),
    color: selectedPoint.gain < 0 ? decrease : increase,
  };
  const bitcoinSeries = {
    title: st('public_bot_btc_line'),
    value: returnText(closestTo(selectedPoint.time, bitcoin)?.gain),
    color: secondary,
    isDashed: true,
  };
  const timeText = (time: number) =>
    DateUtils.dateFormatter(time, selectedTime === undefined ? 'YEAR_DAY' : 'YEAR_MINUTE');
  return (
    <View style={style.chart}>
      <ProfitChart
        label={st('public_bot_curve')}
        points={lineOf(points)}
        // The latest bitcoin price is newer than the bot's last point: both lines should end at the same time.
        compared={lineOf(bitcoin).map((point) => ({ ...point, time: Math.min(point.time, last.time) }))}
        touched={selectedTime}
        onTouch={setSelectedTime}
      />
      <LeftToRight>
        <View style={[style.times, selectedTime !== undefined && style.middle]}>
          {(selectedTime === undefined ? endPoints : [selectedPoint]).map((point) => (
            <Text key={point.time} style={style.time}>
              {timeText(point.time)}
            </Text>
          ))}
        </View>
      </LeftToRight>
      <Legend items={bitcoin.length ? [botSeries, bitcoinSeries] : [botSeries]} />
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { height: lineChartHeight, justifyContent: 'center' },
  chart: { minHeight: lineChartHeight, gap: 4 },
  times: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 8 },
  middle: { justifyContent: 'center' },
  time: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
