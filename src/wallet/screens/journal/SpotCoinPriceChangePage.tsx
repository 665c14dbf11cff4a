import { View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/view/PageHeader';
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
      pages={useCoinPriceChangeList({ coin }, true)}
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
    <View style={useStyle(styles).page}>
      <PageHeader title={$st('journal_changes', { coin: SymbolDataProvider.getCoinDisplay(coin) })} />
      <SignedInOnly>
        <Changes coin={coin} />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
