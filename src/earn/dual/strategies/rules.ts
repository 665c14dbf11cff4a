import { isPositive } from '@/earn/dual/figures';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Rules by which products are selected. Prices and percentages are as typed. Products of the type `base` sell the base coin.

export type Candidate = Pick<DualProduct, 'dual_type' | 'strike' | 'expire_time' | 'annualizedRate'>;
/** `value`: the typed price, percentage or number of days. `price`: the market price, undefined while unknown. */
export type Rule = (product: Candidate, value: string, price: string | undefined) => boolean;

/** The price that is `percent` away from the market price: above it for selling, below it for buying. */
export const priceAtPercent = (side: DualCoinType, percent: string, price: string): string => {
  const distance = new SafeDecimal(percent).div(side === DualCoinType.base ? 100 : -100);
  return distance.plus(1).times(price).toFixed();
};

/** Whether the strike is at or above the given price (not the market price) for selling, at or below it for buying. */
export const isStrikeAtOrBeyond: Rule = ({ dual_type, strike }, price) =>
  dual_type === DualCoinType.base
    ? new SafeDecimal(strike).greaterThanOrEqualTo(price)
    : new SafeDecimal(strike).lessThanOrEqualTo(price);

/** Whether the strike is at or below the given price for selling, at or above it for buying. */
const staysWithin: Rule = ({ dual_type, strike }, price) =>
  dual_type === DualCoinType.base
    ? new SafeDecimal(strike).lessThanOrEqualTo(price)
    : new SafeDecimal(strike).greaterThanOrEqualTo(price);

/** A rule about the distance from the market price. While that is unknown, all products pass: the server has filtered them. */
const byDistance =
  (rule: Rule): Rule =>
  (product, percent, price) =>
    !isPositive(price) || rule(product, priceAtPercent(product.dual_type, percent, String(price)), undefined);
/** Whether the strike is at least the given percentage away from the market price. */
export const isAtLeastAsFar = byDistance(isStrikeAtOrBeyond);
/** Whether the strike is at most the given percentage away from the market price. */
export const isAtMostAsFar = byDistance(staysWithin);

const rateOf = ({ annualizedRate }: Candidate) => new SafeDecimal(annualizedRate).times(100);
export const paysAtLeast: Rule = (product, percent) => rateOf(product).greaterThanOrEqualTo(percent);
export const paysAtMost: Rule = (product, percent) => rateOf(product).lessThanOrEqualTo(percent);

export const endsWithin: Rule = ({ expire_time }, days) => expire_time - now() <= Number(days) * 24 * hour;
/** Products accept investments until an hour before their end. */
export const isStillOffered = ({ expire_time }: Pick<Candidate, 'expire_time'>): boolean =>
  expire_time - now() >= hour;
