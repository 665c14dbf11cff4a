import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isUnknown } from '@/change/change';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { usePendingSymbol } from '@/market/listing/pendingPairs';
import { ListingCountdown } from './ListingCountdown';

/** Page of a pair that is not in the catalogue. Shows a countdown if its listing is announced. */
export const UnlistedPairPage = ({ pairKey }: { pairKey: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(pairKey);
  // The base of a perpetual ends with ".PERP", which `symbol.base` lacks.
  const [base = '', quote = ''] = pairKey.split('/');
  const { loading, data: pending, error, refetch } = usePendingSymbol(base, quote);
  // While there is no response, or after it was lost, the pair may be an announced one. Other errors mean that it is unknown.
  const isUndecided = !pending && (loading || isUnknown(error));
  // Shown after the countdown, or if there is no listing time yet.
  const pendingText = Number(pending?.online_at) > 0 ? 'market_pending_late' : 'market_pending_title';
  return (
    <View style={style.page}>
      <PageHeader title={pending ? pairKey : ''} />
      {isUndecided ? (
        <PageLoadingOrError isLoading={loading} error={error} onRetry={refetch} />
      ) : (
        <ListingCountdown key={pending?.online_at} symbol={symbol} listingTime={pending?.online_at}>
          <EmptyComponent text={st(pending ? pendingText : 'coin_market_unknown')} style={style.empty} />
        </ListingCountdown>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  empty: { paddingTop: 72 },
}));
