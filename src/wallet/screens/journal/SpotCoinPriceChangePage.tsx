import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useCoinPriceChangeList } from '../../journal/journalLists';
import { RecordList, RecordRow } from '../history/RecordList';

const states = new Map<unknown, 'journal_change_success' | 'journal_change_failed'>([
  ['success', 'journal_change_success'],
  ['failed', 'journal_change_failed'],
]);

const Changes = ({ coin }: { coin: string }) => {
  const { $st, $num } = useTranslators();
  const { year_minute } = useDateFormatter();
  const priceText = (price?: string) => (price ? $num(price, { coin: 'USDT' }) : '--');
  return (
    <RecordList
      pages={useCoinPriceChangeList({ coin })}
      keyOf={({ id }) => id}
      draw={({ time, status, costPrice, lastCostPrice }) => (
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
