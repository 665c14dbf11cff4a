import { isPositive } from '@/bot/isPositive';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface BestPrices {
  bid?: Numeric;
  ask?: Numeric;
}

/** Relative profit of buying in the first market and selling in the second, or the reverse when closing. "--%" while loading. */
export const priceGapText = (first: BestPrices, second: BestPrices, isOpening = true): string => {
  const [sellPrice, buyPrice] = isOpening ? [second.bid, first.ask] : [second.ask, first.bid];
  if (!isPositive(sellPrice) || !isPositive(buyPrice)) return '--%';
  const gap = new SafeDecimal(sellPrice).minus(buyPrice).div(isOpening ? buyPrice : sellPrice);
  return ratioText(gap, 3);
};
