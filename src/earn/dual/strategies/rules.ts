import { isPositive } from '@/earn/dual/figures';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Rules by which a bot selects dual investments. Each of these buys or sells a coin at a fixed price, the strike, if the market has
// reached it at the end. Those of the type `base` sell the base coin, all others buy it.

export type Candidate = Pick<DualProduct, 'dual_type' | 'strike' | 'expire_time' | 'annualizedRate'>;
/** `value`: the price, percentage or number of days that the user has typed. `marketPrice` is undefined while unknown. */
export type Rule = (product: Candidate, value: string, marketPrice: string | undefined) => boolean;

/** The price that is `percent` away from the market price: above it for selling, below it for buying. */
export const priceAtPercent = (side: DualCoinType, percent: string, marketPrice: string): string => {
  const distance = new SafeDecimal(percent).div(side === DualCoinType.base ? 100 : -100);
  return distance.plus(1).times(marketPrice).toFixed();
};

/** Whether the strike is at or above the limit for selling, at or below it for buying. */
export const isStrikeAtOrBeyond: Rule = ({ dual_type, strike }, limit) =>
  dual_type === DualCoinType.base
    ? new SafeDecimal(strike).greaterThanOrEqualTo(limit)
    : new SafeDecimal(strike).lessThanOrEqualTo(limit);

/** The opposite: whether the strike is at or below the limit for selling, at or above it for buying. */
const isStrikeWithin: Rule = ({ dual_type, strike }, limit) =>
  dual_type === DualCoinType.base
    ? new SafeDecimal(strike).lessThanOrEqualTo(limit)
    : new SafeDecimal(strike).greaterThanOrEqualTo(limit);

/**
 * Converts a rule for prices into one for distances from the market price in percent. While the market price is unknown, all
 * products pass: the server has filtered them.
 */
const byDistance =
  (priceRule: Rule): Rule =>
  (product, percent, marketPrice) => {
    if (!isPositive(marketPrice)) return true;
    return priceRule(product, priceAtPercent(product.dual_type, percent, String(marketPrice)), undefined);
  };
/** Whether the strike is at least the given percentage away from the market price. */
export const isAtLeastAsFar = byDistance(isStrikeAtOrBeyond);
/** Whether the strike is at most the given percentage away from the market price. */
export const isAtMostAsFar = byDistance(isStrikeWithin);

const rateOf = ({ annualizedRate }: Candidate) => new SafeDecimal(annualizedRate).times(100);
export const paysAtLeast: Rule = (product, percent) => rateOf(product).greaterThanOrEqualTo(percent);
export const paysAtMost: Rule = (product, percent) => rateOf(product).lessThanOrEqualTo(percent);

export const endsWithin: Rule = ({ expire_time }, days) => expire_time - now() <= Number(days) * 24 * hour;
/** Products accept investments until an hour before their end. */
export const isStillOffered = ({ expire_time }: Pick<Candidate, 'expire_time'>): boolean =>
  expire_time - now() >= hour;
