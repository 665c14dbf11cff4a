// Interface of bots, which no page uses at present. Forms use `parsePriceSupportTrading`, whose errors also say which limit a
// price exceeds.

import type { LimitedPair } from '@/bot/orderSize/limits';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Whether a price is within the limits of a pair. */
export const checkPrice = (price: string, { limit, precision }: LimitedPair): boolean => {
  if (!price) return false;
  const rounded = new SafeDecimal(price).toDecimalPlaces(precision);
  const { min, max } = limit?.price ?? {};
  return !(min && rounded.lessThan(min)) && !(max && rounded.greaterThan(max));
};
