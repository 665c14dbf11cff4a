import { useStr } from '@/base/texts/translate';
import { FeeRateList } from './FeeRateList';

/** The same with those that are paid in their own coin. */
export default function CMFeeRatePage() {
  return <FeeRateList title={useStr()('arbitrage_rates_coin_title')} isCoinMargined />;
}
