import { useParams } from '@/base/route/useParams';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { CoinMarketPageV2 } from '@/market/screens/coin/CoinMarketPageV2';
import { PairLoadingOrMissing } from '@/market/screens/coin/PairLoadingOrMissing';
import { mergeInfoOf } from './mergeInfo';

/** Page of a pair, opened by a notification. */
export default function CoinMarketPushPage() {
  const params = useParams('CoinMarketPushPage') ?? {};
  const symbol = useSymbol(params.base, params.quote);
  if (!symbol)
    return <PairLoadingOrMissing pairKey={[params.base, params.quote].filter(Boolean).join('/')} />;
  return (
    <CoinMarketPageV2
      symbolData={symbol}
      mergeInfo={mergeInfoOf(params)}
      // `fromPush` shows a notice about a merged or split coin, which price alerts ("remind") don't have.
      fromPush={params.notificationType !== 'remind'}
    />
  );
}
