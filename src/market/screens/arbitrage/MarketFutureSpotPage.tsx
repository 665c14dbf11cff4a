import { useStr } from '@/base/texts/translate';
import { FeeRateList } from './FeeRateList';

/** What arbitrage earns with the perpetuals that are paid in dollars. */
export default function MarketFutureSpotPage() {
  return <FeeRateList title={useStr()('arbitrage_rates_title')} isCoinMargined={false} />;
}
