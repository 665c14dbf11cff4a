import type { LimitedPair } from '@/bot/orderSize/limits';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Spare: forms tell which limit a price breaks, not only that it does.

/** Whether a price, as the pair writes it, lies inside its limits. */
export const checkPrice = (price: string, { limit, precision }: LimitedPair): boolean => {
  if (!price) return false;
  const written = new SafeDecimal(price).toDecimalPlaces(precision);
  const { min, max } = limit?.price ?? {};
  return !(min && written.lessThan(min)) && !(max && written.greaterThan(max));
};
