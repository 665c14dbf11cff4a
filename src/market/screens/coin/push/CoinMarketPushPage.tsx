import { useParams } from '@/base/route/useParams';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { CoinMarketPageV2 } from '../CoinMarketPageV2';
import { mergeInfoOf } from './mergeInfo';

/** The page of the pair that a notification is about. */
export default function CoinMarketPushPage() {
  const params = useParams('CoinMarketPushPage') ?? {};
  const symbol = useSymbol(params.base, params.quote);
  if (!symbol) return <FullScreenLoading center />;
  return (
    <CoinMarketPageV2
      symbolData={symbol}
      mergeInfo={mergeInfoOf(params)}
      fromPush={params.notificationType !== 'remind'}
    />
  );
}
