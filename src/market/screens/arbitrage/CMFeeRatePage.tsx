import { useStr } from '@/base/texts/translate';
import { FeeRateList } from './FeeRateList';

/** Funding rates of coin-margined perpetuals, for arbitrage. */
export default function CMFeeRatePage() {
  return <FeeRateList title={useStr()('arbitrage_rates_coin_title')} isCoinMargined />;
}
