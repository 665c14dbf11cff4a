import { useParams } from '@/base/route/useParams';
import { usePairInAddress } from '@/market/views/pair/usePairInAddress';
import { CoinMarketPageV2 } from './CoinMarketPageV2';
import { PairLoadingOrMissing } from './PairLoadingOrMissing';
import { usePairOfPage } from './usePairOfPage';

/** Page of a pair. Takes the pair's record, or its key from the address. */
export default function CoinMarketPage() {
  const params = useParams('CoinMarket');
  const { pair } = params ?? {};
  const key = params?.symbol?.symbol;
  const symbol = usePairOfPage(params);
  // Writes the pair's key into the address, as a reload loses the record.
  usePairInAddress(key, pair);

  return symbol ? <CoinMarketPageV2 symbolData={symbol} /> : <PairLoadingOrMissing pairKey={pair ?? ''} />;
}
