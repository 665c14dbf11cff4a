/*
 * Shows the daily futures profit of one month as a coloured grid, with the month's total and its
 * numbers of winning and losing days. The chosen month is the state of `Calendar` and determines
 * the query; the answer goes to `Summary` in US dollars and, converted to the display currency, to
 * the `Day` cells. Days are matched by their local calendar date. The server's times are in
 * seconds, while dayjs and `Date` count in milliseconds, hence the factors of 1000.
 */
import dayjs, { type Dayjs } from 'dayjs';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Info from 'lucide-react-native/icons/info';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { convertValue, useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MonthGrid } from '@/component/date/MonthGrid';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { ParamsList } from '@/component/row/ParamsList';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { type ProfitDay, profitDays } from '@/futures/records/profitDays';
import { WithFuturesAccount } from '@/futures/screens/account/WithFuturesAccount';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { startOfDay } from '@/network/date/days';
import { gainRounding } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** The server has no data for earlier months. */
const firstMonth = dayjs('2023-02-01');
/** The month of yesterday, as there is no data for the current day. */
const latestMonth = () => dayjs(startOfDay(now(), -1)).startOf('month');

/**
 * Key that joins the profits to the grid cells. Both sides must use it, as it drops the time of
 * day and applies the same local time zone to both.
 */
const dateOf = (time: Date | number) => dayjs(time).format('YYYY-MM-DD');

/**
 * Newest month first, with both ends included, hence the `+ 1`. For April 2023 the difference is
 * 2, which gives three months: April, March and February.
 */
const monthsUpTo = (last: Dayjs): Dayjs[] =>
  Array.from({ length: last.diff(firstMonth, 'month') + 1 }, (_, monthsAgo) =>
    last.subtract(monthsAgo, 'month'),
  );

/** `profit` is in the user's display currency. */
const Day = ({ date, profit }: { date?: Date; profit?: SafeDecimal }) => {
  // The profit is optional because a date can lack data. Such a day must look different from one
  // with a profit of 0.
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  // A cell without a date stays blank. A date with a missing or invalid profit shows only its
  // number, on a neutral background.
  if (!date || !profit || profit.isNaN())
    return (
      <View style={[style.day, style.noData]}>
        {date && <Text style={[style.number, { color: theme.secondary }]}>{date.getDate()}</Text>}
      </View>
    );
  // This alone would give 0 the colour of a gain; the next line makes it neutral.
  const profitColor = profit.lessThan(0) ? theme.decrease : theme.increase;
  const color = profit.isZero() ? theme.secondary : profitColor;
  // Larger amounts are shortened to fit.
  const isLarge = profit.abs().greaterThanOrEqualTo(1000);
  // Examples of the amount: 12.5 is padded to two decimals, 0 stays a plain "0", and 1234.5 is
  // shortened without decimals. The limit applies to the absolute value, so -1234.5 is shortened
  // too.
  return (
    // The background is pale to keep the small digits readable.
    <View style={[style.day, { backgroundColor: `${color}14` }]}>
      <Text style={[style.number, { color }]}>{date.getDate()}</Text>
      <Text numberOfLines={1} maxFontSizeMultiplier={1} style={[style.profit, { color }]}>
        {num(profit, {
          precision: isLarge ? 0 : 2,
          pad: !isLarge && !profit.isZero(),
          short: isLarge,
          ...gainRounding,
        })}
      </Text>
    </View>
  );
};

/** The amounts of `days` are in US dollars, which `valueText` converts to the display currency. */
const Summary = ({ days }: { days?: readonly ProfitDay[] }) => {
  const st = useStr();
  const valueText = useValueText();
  // Stays undefined while there is no data, so the counts show "--". An empty list is a known
  // result instead: its sum is 0 and both counts are "0".
  const amounts = days?.map(({ amount }) => new SafeDecimal(amount));
  const sum = amounts?.reduce((total, amount) => total.plus(amount), new SafeDecimal(0));
  // Days with a profit of exactly 0 count neither as won nor as lost, so the two counts can add up
  // to less than the number of days.
  const count = (matches: (amount: SafeDecimal) => boolean) =>
    amounts ? String(amounts.filter(matches).length) : '--';
  return (
    <ParamsList
      data={[
        {
          title: st('profit_calendar_month'),
          value: valueText(sum, { sign: 'always' }),
        },
        { title: st('profit_calendar_won'), value: count((amount) => amount.greaterThan(0)) },
        { title: st('profit_calendar_lost'), value: count((amount) => amount.lessThan(0)) },
      ]}
    />
  );
};

const Calendar = () => {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  const theme = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Kept from the first render, so the newest month on offer doesn't change if midnight passes
  // while the page is open.
  const [latest] = useState(latestMonth);
  const [month, setMonth] = useState(latest);
  // In seconds, as all times of the query.
  const today = startOfDay(now()) / second;
  // Ends at the start of the next month or of today, whichever is earlier. On 15 March, the query
  // for March ends at 15 March, 0:00, and the one for February at 1 March, 0:00. `today` changes
  // only at midnight, so rendering again repeats the same query.
  const { data, error, refetch } = useQuery(
    profitDays({ beginTime: month.unix(), endTime: Math.min(month.add(1, 'month').unix(), today) }),
  );
  // Drops rows outside the month, for example one stamped with the start of the next month, which
  // would otherwise count in the summary.
  const days = data?.filter(({ time }) => dayjs(time * 1000).isSame(month, 'month'));
  const { exchangeRate } = useExchangeRate();
  // Empty while there are no days. `Summary` gets the unconverted `days` instead, because it
  // converts the sum itself; passing these values would convert twice.
  const profits = new Map(
    days?.map(({ time, amount }) => [dateOf(time * 1000), convertValue(amount, exchangeRate)]),
  );
  const monthName = new Intl.DateTimeFormat(locale, { month: 'long', year: 'numeric' });
  const nameOf = (displayedMonth: Dayjs) => monthName.format(displayedMonth.toDate());
  // The ids have the form "2026-02", for the items as well as for `chosen`, so that the current
  // month is marked.
  const chooseMonth = () =>
    showChoice({
      title: st('profit_calendar'),
      items: monthsUpTo(latest).map((item) => ({ id: item.format('YYYY-MM'), title: nameOf(item) })),
      chosen: month.format('YYYY-MM'),
      // The added day makes a full date, which dayjs reads as local midnight, like `firstMonth`.
      // The state thus stays at the start of a month, as the query's `beginTime` requires.
      onChoose: (id) => setMonth(dayjs(`${id}-01`)),
    });
  // The month button stays available in each state, so the user can leave a month that fails to
  // load. Loaded days remain visible even if there is an error; the spinner and the retry appear
  // only without them.
  return (
    <ScrollView contentContainerStyle={[style.page, { paddingBottom: bottom + 24 }]}>
      <TouchableOpacity role="button" aria-haspopup="dialog" onPress={chooseMonth} style={style.month}>
        <Text style={style.monthName}>{nameOf(month)}</Text>
        <ChevronDown size={20} color={theme.accent} />
      </TouchableOpacity>
      <Summary days={days} />
      <View style={style.notice}>
        <Info size={14} color={theme.secondary} style={style.icon} />
        <Text style={style.noticeText}>{st('profit_calendar_explained')}</Text>
      </View>
      {days && (
        <View style={style.card}>
          <MonthGrid
            month={month.toDate()}
            // Sunday.
            firstWeekday={0}
            cellStyle={style.cell}
          >
            {(date) => <Day date={date} profit={date && profits.get(dateOf(date))} />}
          </MonthGrid>
        </View>
      )}
      {!days && !error && <LoadingView style={style.waiting} />}
      {!days && Boolean(error) && <InlineRetry error={error} onRetry={refetch} style={style.waiting} />}
    </ScrollView>
  );
};

/** Daily profit of the futures account, one month at a time. */
export default function FuturesProfitCalendar() {
  // `Calendar` is a separate component so that its query starts only when both wrappers render
  // their children.
  return (
    <SignedInPage title={useStr()('profit_calendar')}>
      <WithFuturesAccount>
        <Calendar />
      </WithFuturesAccount>
    </SignedInPage>
  );
}

/**
 * Each cell has a padding of 0.5, which leaves a gap of 1 between neighbouring days.
 */
const styles = createStyles((t) => ({
  page: { padding: 16, gap: 8 },
  month: { minHeight: 44, flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4 },
  monthName: { ...font.large, fontWeight: '600', color: t.accent },
  notice: { flexDirection: 'row', gap: 6 },
  icon: { marginTop: 1 },
  noticeText: { flex: 1, ...font.label, color: t.secondary },
  card: { marginTop: 8, borderRadius: 10, overflow: 'hidden' },
  cell: { padding: 0.5 },
  day: { height: 48, alignItems: 'center', justifyContent: 'center', gap: 2 },
  noData: { backgroundColor: t.bgSub },
  number: { ...font.body, fontVariant: ['tabular-nums'] },
  profit: { fontSize: 10, lineHeight: 13, fontVariant: ['tabular-nums'] },
  waiting: { flex: 0, height: 320 },
}));
