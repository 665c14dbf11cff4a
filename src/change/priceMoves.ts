import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// How far a price may move, as a fraction, between the one that the user saw and the one at which a request is sent.

export const defaultTolerance = 0.01;
/** Conversions are stricter, as users compare their prices more closely. */
export const conversionTolerance = 0.005;

/** Whether a price is still close to the one that the user saw. Always true if none was shown. */
export const isNearPrice = (
  now: Numeric | undefined,
  seen: Numeric | undefined,
  tolerance = defaultTolerance,
): boolean => {
  const seenPrice = new SafeDecimal(orNaN(seen));
  const price = new SafeDecimal(orNaN(now));
  const wasShown = seenPrice.greaterThan(0);
  if (!wasShown) return true;
  const move = price.minus(seenPrice).abs();
  return price.greaterThan(0) && move.lessThanOrEqualTo(seenPrice.times(tolerance));
};

/**
 * Whether `price` is worse for the user than `reference` by more than the tolerance: higher for buyers, lower for sellers.
 * Compares the latest price with the displayed one, or a typed one with the latest. False if either is `NaN`.
 */
export const isPriceOutOfTolerance = (
  side: 'BUY' | 'SELL',
  price: Numeric,
  reference: Numeric,
  tolerance = defaultTolerance,
): boolean => {
  const expected = new SafeDecimal(reference);
  const highestForBuyers = expected.times(1 + tolerance);
  const lowestForSellers = expected.times(1 - tolerance);
  return side === 'BUY' ? highestForBuyers.lessThan(price) : lowestForSellers.greaterThan(price);
};

/**
 * Whether a promised payout or cost still holds, within `conversionTolerance`. Costs are negative. Only a lower or an unknown
 * amount breaks the promise.
 */
export const isPromisedAmountStillAcceptable = (now: Numeric | undefined, seen: Numeric): boolean => {
  const promised = new SafeDecimal(seen);
  const minimum = promised.minus(promised.abs().times(conversionTolerance));
  return new SafeDecimal(orNaN(now)).greaterThanOrEqualTo(minimum);
};

/** Whether several coins together still bring about the total that the user saw. False if one of the amounts is unknown. */
export const isTotalStillAcceptable = (now: readonly Numeric[], seen: Numeric): boolean =>
  SafeDecimal.sum(0, ...now).greaterThanOrEqualTo(new SafeDecimal(seen).times(1 - conversionTolerance));
