import { useStr } from '@/base/texts/translate';
import { FeeRateList } from './FeeRateList';

/** Funding rates of USDT-margined perpetuals, for arbitrage. */
export default function MarketFutureSpotPage() {
  return <FeeRateList title={useStr()('arbitrage_rates_title')} isCoinMargined={false} />;
}
