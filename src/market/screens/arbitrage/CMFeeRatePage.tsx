import { useStr } from '@/base/texts/translate';
import { ArbitrageRateList } from './ArbitrageRateList';

/** Funding rates of coin-margined perpetuals, for arbitrage. */
export default function CMFeeRatePage() {
  return <ArbitrageRateList title={useStr()('arbitrage_rates_coin_title')} isCoinMargined />;
}
