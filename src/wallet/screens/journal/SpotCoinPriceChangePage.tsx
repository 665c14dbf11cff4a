import { map } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { toListPage } from '../../history/tokenPage';
import { journalPageSize, queryCoinPriceChangeList } from '../../journal/journalRequests';
import { RecordRow } from '../history/RecordRow';

const toPriceChange = (change: Data) => ({
  id: String(change.id),
  time: numberOf(change.create_time),
  costPrice: textOf(change.cost_price),
  lastCostPrice: textOf(change.last_cost_price),
  status: textOf(change.status),
});

const useCoinPriceChangeList = (coin: string) =>
  usePagedList({
    key: ['wallet', 'journal', 'changes', coin],
    ask: (page_token = '') =>
      queryCoinPriceChangeList({ coin, limit: journalPageSize, page_token }).pipe(
        map(toListPage(toPriceChange)),
      ),
  });

const states = new Map<unknown, 'journal_change_success' | 'journal_change_failed'>([
  ['success', 'journal_change_success'],
  ['failed', 'journal_change_failed'],
]);

const Changes = ({ coin }: { coin: string }) => {
  const { $st, $num } = useTranslators();
  const { year_minute } = useDateFormatter();
  const priceText = (price?: string) => (price ? $num(price, { coin: 'USDT' }) : '--');
  return (
    <PagedList
      list={useCoinPriceChangeList(coin)}
      keyExtractor={({ id }) => id}
      renderItem={({ item: { time, status, costPrice, lastCostPrice } }) => (
        <RecordRow
          title={$st(states.get(status) ?? 'journal_cost_pending')}
          note={year_minute(time)}
          amount={priceText(costPrice)}
          amountNote={$st('journal_change_before', { price: priceText(lastCostPrice) })}
        />
      )}
    />
  );
};

/** What the user has said of a coin's average price. */
export default function SpotCoinPriceChangePage() {
  const { $st } = useTranslators();
  const { coin = 'USDT' } = useParams('SpotCoinPriceChangePage') ?? {};
  return (
    <SignedInPage title={$st('journal_changes', { coin: SymbolDataProvider.getCoinDisplay(coin) })}>
      <Changes coin={coin} />
    </SignedInPage>
  );
}
