/*
 * Shows what a product earned on one day, hour by hour, below the day's total. The page reads the
 * product and the time from the route and renders `Hours` only if they are complete. `Hours` loads
 * the day, has `hoursOfDay` turn its records into rows and a total, and passes them to a list that
 * renders an `Hour` for each row. The header's columns use the same cell styles as the rows, so
 * they line up.
 */
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import type { EarnRecord } from '@/earn/records/earnRecord';
import { hoursOfDay } from '@/earn/records/hoursOfDay';
import { profitDay } from '@/earn/records/profitDays';
import type { StakingModuleTag } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Rate and profit of one hour. If it isn't paid yet, a status replaces the profit. */
const Hour = ({ record }: { record: EarnRecord }) => {
  const st = useStr();
  const num = useNum();
  const { hide } = useAmountFormatters();
  const style = useStyle(styles);
  const { hour_minute } = useDateFormatter();
  // `time` is in milliseconds, as it is compared with `now()` below.
  const { op_type, time, apr, amount } = record;
  const isPaid = op_type === 'issue_profit';
  // The next profit has no rate yet, so its middle cell stays empty. Its status depends on the
  // time of rendering: if it is due at 13:00, it reads as accruing at 12:59, and as being settled
  // from 13:00 on.
  const isNext = op_type === 'next_profit';
  return (
    <View style={style.row}>
      <Text style={style.cell}>{hour_minute(time)}</Text>
      <Text style={[style.cell, style.middle]}>{isNext ? '' : percentText(apr, num)}</Text>
      <Text style={[style.cell, style.end, isPaid ? style.gain : style.quiet]}>
        {isPaid
          ? hide(num(amount, { precision: 8, pad: true, sign: 'always' }))
          : // The next profit accrues until it is due. All other unpaid hours are being settled.
            st(isNext && time > now() ? 'fm_profit_creating' : 'fm_profit_settling')}
      </Text>
    </View>
  );
};

/**
 * Unlike the parameters of the route, all of these are required and the time is a number. The page
 * checks and converts them first.
 */
interface HoursProps {
  tag: StakingModuleTag;
  productId: string;
  /** Any time of the day, in milliseconds. */
  timestamp: number;
}

/**
 * A component of its own, so that the query only runs with complete parameters: hooks can't be
 * called conditionally in the page.
 */
const Hours = ({ tag, productId, timestamp }: HoursProps) => {
  const st = useStr();
  const num = useNum();
  const { hide } = useAmountFormatters();
  const style = useStyle(styles);
  const query = useQuery(profitDay({ tag, productId }, timestamp));
  const { data: day, isSuccess, error, isFetching, refetch } = query;
  // Tests the data, not the error. Once a day is loaded, it stays visible if a later refresh
  // fails, and the list below receives the error.
  if (!day) {
    // Stays undefined until the query has succeeded, so that a day that is loading or has failed
    // isn't described as one without profit.
    const emptyText = isSuccess ? st('structured_profit_none') : undefined;
    return <PageLoadingOrError query={query} text={emptyText} />;
  }
  // The total comes from the same call as the rows, so both are based on the same records.
  const { rows, total } = hoursOfDay(day.time, day.records);
  // The records of a day share one coin in the header, taken from the first. Without records, the
  // lookup receives an empty text instead of failing.
  const coin = SymbolDataProvider.getCoinDisplay(day.records[0]?.coin ?? '');
  // The key joins kind and time, so a paid and an upcoming profit with the same time remain
  // separate rows.
  return (
    <PagedList
      list={{ listData: rows, error, refreshing: isFetching, refresh: () => refetch() }}
      keyExtractor={({ op_type, time }) => op_type + time}
      renderItem={({ item }) => <Hour record={item} />}
      header={
        <>
          <View style={style.head}>
            <Text style={style.quiet}>
              {st('fm_profit_record_detail_page_header')} {coin}
            </Text>
            <Text style={style.total}>{hide(num(total, { precision: 8, pad: true, sign: 'always' }))}</Text>
          </View>
          <View style={style.row}>
            <Text style={[style.cell, style.quiet]}>{st('trade_wallet_marker_time')}</Text>
            <Text style={[style.cell, style.middle, style.quiet]}>{st('flexible_apr')}</Text>
            <Text style={[style.cell, style.end, style.quiet]}>
              {st('fm_profit_record_detail_page_header_col_profit', { coin })}
            </Text>
          </View>
        </>
      }
    />
  );
};

/** Hourly profit of a product on one day. */
export default function FMProfitRecordDetailPage() {
  const st = useStr();
  // The fallback allows destructuring without parameters: each is then undefined, and the page
  // shows its empty state.
  const { tag, productId, timestamp } = useParams('FMProfitRecordDetailPage') ?? {};
  const { year_day } = useDateFormatter();
  // A missing or unreadable timestamp becomes `NaN` and an empty one 0. Both are falsy, so the
  // title falls back to a general text and no day is requested.
  const time = Number(timestamp);
  return (
    <SignedInPage title={time ? year_day(time) : st('earn_product_title')}>
      {tag && productId && time ? (
        <Hours tag={tag} productId={productId} timestamp={time} />
      ) : (
        <EmptyComponent text={st('list_load_failed_empty')} style={{ paddingTop: 96 }} />
      )}
    </SignedInPage>
  );
}

/**
 * In the style arrays above, later entries win. `quiet` and `gain` therefore have to follow
 * `cell`, whose color they replace, and `quiet` also replaces its font. `flex: 1` gives the three
 * columns equal widths, and digits of equal width keep the numbers aligned from row to row.
 */
const styles = createStyles((t) => ({
  head: { alignItems: 'center', gap: 4, paddingVertical: 16 },
  total: {
    ...font.figure,
    fontWeight: '600',
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 40,
    marginHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  cell: { flex: 1, ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  middle: { textAlign: 'center' },
  end: { textAlign: 'right' },
  gain: { color: t.increase },
  quiet: { ...font.label, color: t.secondary },
}));
