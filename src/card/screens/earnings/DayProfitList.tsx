/*
 * Shows daily profits as a paged list with a heading above each month. Headings are not items of
 * the list: a row compares its month with that of the row above and draws the heading itself if
 * they differ. This relies on the days being sorted, otherwise a month could get several headings.
 */
import dayjs from 'dayjs';
import { memo, type ReactElement } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { DayProfit } from '@/card/benefitTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { PagedList } from '@/component/list/PagedList';
import type { PagedListState } from '@/component/list/usePagedList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { incomeText } from './decimalDisplay';

/** Parses a day in local time, so that it keeps its date in every time zone. */
const startOfDay = (date: string) => dayjs(date).valueOf();

/**
 * A row gets its neighbour as well, since it can't tell from its own day whether a month begins.
 */
interface RowProps {
  day: DayProfit;
  /** The row above, which is one day later. */
  above?: DayProfit;
}

/**
 * The first 7 characters of a date are its year and month. If the row above is 2024-06-01, then
 * 2024-05-31 gets a heading, and 2024-05-30 below it gets none. The first row has no `above`, so
 * the comparison is with undefined and it gets a heading too.
 */
const Row = ({ day, above }: RowProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { formatAmount, formatPercent } = useCardFigures();
  const { hide } = useAmountFormatters();
  const { month_day, year_month } = useDateFormatter();
  // The balance and the profit pass through `hide` before they are shown, but the rate doesn't. A
  // new amount in this row should do the same.
  const { date, coin, profit, balance, apr } = day;
  return (
    <>
      {date.slice(0, 7) !== above?.date.slice(0, 7) && (
        <View style={style.section}>
          <Text style={style.month}>{year_month(startOfDay(date))}</Text>
          <Text style={style.unit}>{coin}</Text>
        </View>
      )}
      <View style={style.row}>
        <View style={style.texts}>
          <Text style={style.date}>{month_day(startOfDay(date))}</Text>
          <Text style={style.unit}>
            {st('card_day_profit_of', {
              balance: hide(formatAmount(balance, coin)),
              apr: formatPercent(apr),
            })}
          </Text>
        </View>
        <Text style={style.profit}>{hide(incomeText(profit, num))}</Text>
      </View>
    </>
  );
};

interface Props {
  days: PagedListState<DayProfit>;
  header: ReactElement;
}

/** Profits of a card by day, grouped by month. */
export const DayProfitList = memo(({ days, header }: Props) => {
  // The date is the key of a row, so it must occur only once in the list. For the first row the
  // index is -1, which yields undefined rather than an error.
  const st = useStr();
  return (
    <PagedList
      list={days}
      header={header}
      emptyState={st('card_day_profits_none')}
      keyExtractor={({ date }) => date}
      renderItem={({ item, index }) => <Row day={item} above={days.listData?.[index - 1]} />}
    />
  );
});
DayProfitList.displayName = 'DayProfitList';

/**
 * Tabular figures have equal widths, which keeps the digits of successive rows aligned.
 */
const styles = createStyles((t) => ({
  section: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
  },
  month: { ...font.label, fontWeight: '600', color: t.secondary },
  unit: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  texts: { flex: 1 },
  date: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  profit: { ...font.body, fontWeight: '600', color: t.green, fontVariant: ['tabular-nums'] },
}));
