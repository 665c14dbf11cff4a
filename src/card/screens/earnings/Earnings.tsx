/*
 * Shows what a card has earned, above the list of its daily profits. The totals, the rate and the
 * time of the next payout come from a query made here, while the days come from the caller, who
 * shares them with the list. When the countdown ends, both sources are reloaded, and the new
 * payout time in the answer restarts the countdown. VIP cards also get a gradient, gold colours
 * and their tasks.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { DayProfit } from '@/card/benefitTerms';
import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { useCardBalance } from '@/card/useCards';
import { ContentBesideCard } from '@/card/views/ContentBesideCard';
import { gold } from '@/card/views/gold/gold';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DayChart } from '@/component/drawing/DayChart';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { ErrorText } from '@/component/text/ErrorText';
import { toNumberOrZero } from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { CountdownTimer } from './CountdownTimer';
import { getDecimalDisplay, incomeText } from './decimalDisplay';
import { GradientBg } from './GradientBg';
import { TaskProcess } from './TaskProcess';

/** Number of bars that fit into the chart. */
const maxDays = 30;
/** Number of days with a profit from which on the chart is shown. */
const minDays = 3;

/**
 * Days arrive with the latest first, but the chart shows the latest on the right. The list must be
 * cut before it is reversed: of 45 days this keeps the 30 latest, with the latest at index 29,
 * whereas the other order would keep the 30 oldest.
 */
const Trend = ({ days }: { days: readonly DayProfit[] }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { month_day } = useDateFormatter();
  const { hide } = useAmountFormatters();
  const displayedDays = days.slice(0, maxDays).toReversed();
  // The selection is kept as a date because indexes shift. If 20 days grow to 30 as older ones are
  // loaded, the bar at index 4 moves to 14, and the date still finds it.
  const [date, setDate] = useState<string>();
  const foundIndex = displayedDays.findIndex((day) => day.date === date);
  // Without a selection, or if the selected day is no longer among those displayed, the latest day
  // is chosen. With no days at all this is -1, so `day` is undefined and the text above the chart
  // is left out.
  const chosen = foundIndex < 0 ? displayedDays.length - 1 : foundIndex;
  const day = displayedDays[chosen];
  return (
    <View style={style.trend}>
      {day && (
        <Text style={style.text}>
          {`${month_day(dayjs(day.date).valueOf())}  ${hide(incomeText(day.profit, num))} ${day.coin}`}
        </Text>
      )}
      <DayChart
        label={st('card_day_profits')}
        kind="bars"
        values={displayedDays.map(({ profit }) => toNumberOrZero(profit))}
        chosen={chosen}
        onSelectIndex={(index) => setDate(displayedDays[index]?.date)}
      />
    </View>
  );
};

interface Props {
  /**
   * Determines which profit and balance are requested, and by its type also the look of the
   * header.
   */
  card: Card;
  /** Profits by day, the latest first. */
  days?: readonly DayProfit[];
  /** Called when the next profit is due, and again every 10 seconds until it has been paid. */
  onPayoutDue: () => void;
}

/**
 * The balance of a payment card earns a profit, which is paid every day. This is the header of the list of these profits: their
 * total, the next payout, a chart, and the title of the list.
 */
export const Earnings = ({ card, days, onPayoutDue }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { formatPercent } = useCardFigures();
  const { hide } = useAmountFormatters();
  // `error` is only displayed while there is no `profit`, so a failed reload leaves figures that
  // are already there in place.
  const { data: profit, error, refetch } = useQuery(payCardApi.getProfit(card));
  // Until there is an answer, the amounts are 'NaN', which passes through the same formatters as a
  // real amount, so the layout is there from the start. `next_time` has no default, because the
  // countdown renders nothing without it.
  const { total = 'NaN', yesterday = 'NaN', apr, coin = 'USDT', next_time } = profit ?? {};
  // False while the balance is unknown.
  const isEmpty = Number(useCardBalance(card).balance?.assets) === 0;
  const isVip = card.card_type === 'VIP';
  // `CountdownTimer` calls this when the time is up and then every 10 seconds. `refetch` is what
  // ends the repetition, since it brings the next `next_time`. The list of days is a separate
  // request, so the caller has to reload it.
  const onEnd = () => {
    void refetch();
    onPayoutDue();
  };
  // The countdown is left out only if the balance is known to be zero. An unknown balance becomes
  // NaN, which doesn't equal 0, so the row stays. The title of the list is always there, but with
  // 2 days no chart follows it, with 3 it does.
  return (
    <View style={style.page}>
      <GradientBg linear={isVip} style={isVip ? style.vip : undefined}>
        <ContentBesideCard card={card}>
          <View style={style.caption}>
            <Text style={[style.label, isVip && { color: gold.quiet }]}>{st('card_earnings_total')}</Text>
            <Text style={[style.coin, isVip && { color: gold.quiet }]}>{coin}</Text>
          </View>
          <AnimatedNumberV2
            text={hide(getDecimalDisplay(total, num).fullDisplay)}
            textStyle={isVip ? style.totalVip : style.total}
          />
        </ContentBesideCard>
        {profit && (
          <Text style={[style.label, style.prompt, isVip && { color: gold.quiet }]}>
            {st('card_apr_year', { apr: formatPercent(apr) })}
          </Text>
        )}
        {error !== null && !profit && (
          <TouchableOpacity hitSlop={12} onPress={() => void refetch()}>
            <ErrorText style={[style.label, isVip && { color: gold.quiet }]}>
              {st('card_earnings_failed')}
            </ErrorText>
          </TouchableOpacity>
        )}
      </GradientBg>
      <View>
        <View style={style.row}>
          <Text style={style.name}>{st('card_earnings_yesterday')}</Text>
          <Text style={style.profit}>{hide(incomeText(yesterday, num))}</Text>
          <Text style={style.tag}>{coin}</Text>
        </View>
        {profit && !isEmpty && (
          <View style={style.row}>
            <Text style={style.name}>{st('card_earnings_next')}</Text>
            <CountdownTimer targetDate={next_time} onEnd={onEnd} />
          </View>
        )}
      </View>
      {/* Tasks that raise the yearly rate of the card. */}
      {isVip && <TaskProcess />}
      <View style={style.line} />
      <Text role="heading" style={style.title}>
        {st('card_day_profits')}
      </Text>
      {days && days.length >= minDays && <Trend days={days} />}
    </View>
  );
};

/**
 * `vip` needs `overflow: 'hidden'` to cut the gradient at the rounded corners. Its padding keeps
 * the content off the edge of that background, which other cards don't have.
 */
const styles = createStyles((t) => ({
  page: { gap: 20, paddingHorizontal: 16, paddingTop: 8 },
  vip: { padding: 20, borderRadius: corner.card, overflow: 'hidden' },
  caption: { flexDirection: 'row', alignItems: 'baseline', gap: 4 },
  label: { ...font.label, color: t.secondary },
  prompt: { marginTop: 8 },
  coin: { ...font.tag, color: t.secondary },
  total: { ...font.hero, fontWeight: '600', color: t.accent },
  totalVip: { ...font.hero, fontWeight: '600', color: gold.title },
  row: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, ...font.body, color: t.accentSub },
  profit: { ...font.body, fontWeight: '600', color: t.green, fontVariant: ['tabular-nums'] },
  tag: {
    overflow: 'hidden',
    paddingHorizontal: 4,
    borderRadius: corner.tag,
    ...font.tag,
    color: t.secondary,
    backgroundColor: t.fill,
  },
  trend: { gap: 8 },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  line: { height: 1, backgroundColor: t.divider },
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));
