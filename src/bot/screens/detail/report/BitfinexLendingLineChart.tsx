/*
 * Draws the yearly rates of a lending bot's interest payments and shows the figures of one payment
 * above them. Touching the chart stores a time in `selectedTime`, from which each rendering finds
 * the payment again. The chart counts in seconds and payments in milliseconds, so both directions
 * have to convert in the same way.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import { usePayments } from '@/bot/detail/records/payments';
import { ProfitChart, profitChartHeight } from '@/bot/screens/components/ProfitChart';
import { LoadingView } from '@/component/loading/LoadingView';
import { FigureGrid } from '@/component/row/FigureGrid';
import { coinName } from '@/market/pair/coinName';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat, rateFormat } from '@/network/number/moneyFormat';

/** Interest rates of a lending bot over time. Shows the touched payment, or the latest one. */
export const BitfinexLendingLineChart = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { month_day: day, year_minute: date } = useDateFormatter();
  // `isVisible` is passed on, so that the hook knows whether the list is on display.
  const { listData, error } = usePayments(bot, isVisible);
  // In seconds, like the times in the chart. Those of payments are in milliseconds.
  const [selectedTime, setSelectedTime] = useState<number>();
  // The oldest payment comes first.
  const payments = listData?.filter(({ yearlyRate }) => yearlyRate).toReversed() ?? [];
  // Both are undefined without payments, and the same object if there is just one. The check below
  // relies on this to hide the chart.
  const [first, last] = [payments[0], payments.at(-1)];
  // Waits only while there is neither a list nor an error, as otherwise a failed request would
  // leave the loading view in place forever.
  if (!listData && !error) return <LoadingView size={24} style={style.place} />;
  // Hidden after an error, and for a single rate, which the card shows.
  if (!first || !last || first === last) return null;
  // The exact comparison works because the points below are divided by 1000 in the same way: a
  // payment at 1,700,000,000,000 is touched as 1,700,000,000. Without a touch, or if the touched
  // payment is no longer listed, the latest one is shown.
  const displayedPayment = payments.find(({ time }) => time / 1000 === selectedTime) ?? last;
  // The date and figures at the top follow the touch, whereas the dates under the chart always
  // mark its two ends.
  return (
    <View style={style.chart}>
      <View style={style.row}>
        <Text style={style.title}>{st('bot_detail_rate')}</Text>
        <Text style={style.time}>{date(displayedPayment.time)}</Text>
      </View>
      <FigureGrid
        figures={[
          {
            title: st('annualized_APY'),
            value: num(displayedPayment.yearlyRate, rateFormat),
          },
          {
            title: st('bot_records_interest'),
            value: num(displayedPayment.amount, {
              ...balanceFormat(displayedPayment.amount, displayedPayment.coin),
              coin: coinName(displayedPayment.coin),
            }),
          },
        ]}
      />
      <View>
        <ProfitChart
          label={st('bot_detail_rate')}
          points={payments.map(({ time, yearlyRate }) => ({ time: time / 1000, value: Number(yearlyRate) }))}
          touched={selectedTime}
          onTouch={setSelectedTime}
        />
        <View style={style.row}>
          <Text style={style.time}>{day(first.time)}</Text>
          <Text style={style.time}>{day(last.time)}</Text>
        </View>
      </View>
    </View>
  );
};

/**
 * Times use digits of equal width, so the date doesn't jitter while a finger moves along the
 * chart.
 */
const styles = createStyles((t) => ({
  chart: { gap: 12 },
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  // Same height as the chart, so that the page does not jump.
  place: { height: profitChartHeight },
}));
