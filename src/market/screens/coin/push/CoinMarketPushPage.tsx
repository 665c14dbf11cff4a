import { useParams } from '@/base/route/useParams';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { CoinMarketPageV2 } from '@/market/screens/coin/CoinMarketPageV2';
import { PairOnItsWay } from '@/market/screens/coin/PairOnItsWay';
import { mergeInfoOf } from './mergeInfo';

/** Page of a pair, opened by a notification. */
export default function CoinMarketPushPage() {
  const params = useParams('CoinMarketPushPage') ?? {};
  const symbol = useSymbol(params.base, params.quote);
  if (!symbol) return <PairOnItsWay pair={[params.base, params.quote].filter(Boolean).join('/')} />;
  return (
    <CoinMarketPageV2
      symbolData={symbol}
      mergeInfo={mergeInfoOf(params)}
      fromPush={params.notificationType !== 'remind'}
    />
  );
}
