/*
 * Lists the corrections that the user has made to a coin's average cost, each with its result, its
 * time, the new cost and the one before. `Changes` holds the date filter. Its start time goes into
 * both the request and the list's key, so choosing a date loads a separate list, while its number
 * of days serves only to name the filter in the summary.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { map } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { priceDecimals } from '@/base/currency/shownValue';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type DateChoice, dateRangeName } from '@/component/choice/dateChoice';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { defineRecord, id as idField, text, time as timeField } from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { toListPage } from '@/wallet/history/tokenPage';
import { journalPageSize, queryCoinPriceChangeList } from '@/wallet/journal/journalRequests';
import { RecordRow } from '@/wallet/screens/history/RecordRow';
import { DateMenu, FilterSummary } from './dateFilter';

/**
 * `time` is read from `create_time`. `status` stays plain text here and gets its meaning only in
 * `states`, when a row is drawn.
 */
const toPriceChange = defineRecord({
  id: idField(),
  time: timeField('create_time'),
  /** Average cost in USDT that the user has entered, and the one before. */
  costPrice: text(),
  lastCostPrice: text(),
  status: text(),
});

/**
 * `startTime` left out means no lower limit. It has to be in the key, as otherwise lists for
 * different dates would share one entry.
 */
const useCoinPriceChangeList = (coin: string, startTime?: number) =>
  usePagedList({
    key: ['wallet', 'journal', 'changes', coin, startTime],
    // The first page is requested with an empty token, later ones with the token of the page to
    // load.
    queryFn: (page_token = '') =>
      queryCoinPriceChangeList({
        coin,
        start_time: startTime,
        limit: journalPageSize,
        page_token,
      }).pipe(map(toListPage(toPriceChange))),
  });

/**
 * Holds only the final results. A status that isn't found here is shown as pending, and the
 * `unknown` key type lets `get` take whatever value the record contains.
 */
const states = new Map<unknown, 'journal_change_success' | 'journal_change_failed'>([
  ['success', 'journal_change_success'],
  ['failed', 'journal_change_failed'],
]);

const Changes = ({ coin }: { coin: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const [filter, setFilter] = useState<DateChoice>({});
  // Both values live in one state, so the named range and the requested start time change
  // together. Clearing sets {}, which removes both.
  const { days, startTime } = filter;
  // A missing or empty price becomes "--" and not a zero. The text "0" isn't empty, so it is still
  // formatted as a number. Decimals depend on the size of the price: "50000" is shown as "50,000
  // USDT".
  const priceText = (price?: string) =>
    price ? num(price, { precision: priceDecimals(Number(price), 'USD'), coin: 'USDT' }) : '--';
  return (
    <PagedList
      list={useCoinPriceChangeList(coin, startTime)}
      keyExtractor={({ id }) => id}
      header={
        <>
          <View style={style.titles}>
            <DateMenu text={st('journal_changes_result')} chosen={filter} onChange={setFilter} />
            <Text style={style.title}>{st('spot_coin_average_price')}</Text>
          </View>
          <FilterSummary
            filters={days === undefined ? [] : [dateRangeName(st, days)]}
            onClear={() => setFilter({})}
          />
        </>
      }
      renderItem={({ item: { time, status, costPrice, lastCostPrice } }) => (
        <RecordRow
          title={st(states.get(status) ?? 'journal_cost_pending')}
          note={year_minute(time)}
          amount={priceText(costPrice)}
          amountNote={st('journal_change_before', { price: priceText(lastCostPrice) })}
        />
      )}
    />
  );
};

/** The user's corrections of a coin's average cost. */
export default function SpotCoinPriceChangePage() {
  const st = useStr();
  // Without parameters the page shows the corrections for USDT.
  const { coin = 'USDT' } = useParams('SpotCoinPriceChangePage') ?? {};
  return (
    <SignedInPage title={st('journal_changes', { coin: SymbolDataProvider.getCoinDisplay(coin) })}>
      <Changes coin={coin} />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  titles: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
  title: { flexShrink: 1, ...font.label, color: t.secondary },
}));
