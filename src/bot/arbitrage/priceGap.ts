import { isPositive } from '@/bot/isPositive';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface BestPrices {
  bid?: Numeric;
  ask?: Numeric;
}

/**
 * Price difference for an arbitrage that buys in the first market and sells in the second. Closing reverses both trades. The
 * difference is a profit when opening, and a cost when closing. "--%" while loading.
 */
export const priceGapText = (first: BestPrices, second: BestPrices, isOpening = true): string => {
  const [secondPrice, firstPrice] = isOpening ? [second.bid, first.ask] : [second.ask, first.bid];
  if (!isPositive(secondPrice) || !isPositive(firstPrice)) return '--%';
  const gap = new SafeDecimal(secondPrice).minus(firstPrice).div(isOpening ? firstPrice : secondPrice);
  return ratioText(gap, 3);
};
