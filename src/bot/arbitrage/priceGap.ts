import { isPositive } from '@/bot/isPositive';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Best {
  bid?: Numeric;
  ask?: Numeric;
}

/** What is earned by buying in the first market and selling in the second, or by going back; "--%" while unknown. */
export const priceGapText = (first: Best, second: Best, isOpening = true): string => {
  const [sold, bought] = isOpening ? [second.bid, first.ask] : [second.ask, first.bid];
  if (!isPositive(sold) || !isPositive(bought)) return '--%';
  const gap = new SafeDecimal(sold).minus(bought).div(isOpening ? bought : sold);
  return ratioText(gap, 3);
};
