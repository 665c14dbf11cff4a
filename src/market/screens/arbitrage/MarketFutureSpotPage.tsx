import { useStr } from '@/base/texts/translate';
import { ArbitrageRateList } from './ArbitrageRateList';

/** Funding rates of USDT-margined perpetuals, for arbitrage. */
export default function MarketFutureSpotPage() {
  return <ArbitrageRateList title={useStr()('arbitrage_rates_title')} isCoinMargined={false} />;
}
