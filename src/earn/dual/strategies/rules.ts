import { isPositive } from '@/earn/dual/figures';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Whether a product is what a user has in mind. Prices and percent are as typed.

export type Candidate = Pick<DualProduct, 'dual_type' | 'strike' | 'expire_time' | 'annualizedRate'>;
/** `price` is that of the market, where it is known. */
export type Rule = (product: Candidate, value: string, price: string | undefined) => boolean;

/** The price so many percent away from the market's: above it to sell, below it to buy. */
export const priceAway = (side: DualCoinType, percent: string, price: string): string => {
  const share = new SafeDecimal(percent).div(side === DualCoinType.base ? 100 : -100);
  return share.plus(1).times(price).toFixed();
};

/** Sells at a price or above, buys at it or below. */
export const reaches: Rule = ({ dual_type, strike }, price) =>
  dual_type === DualCoinType.base
    ? new SafeDecimal(strike).greaterThanOrEqualTo(price)
    : new SafeDecimal(strike).lessThanOrEqualTo(price);

const staysWithin: Rule = ({ dual_type, strike }, price) =>
  dual_type === DualCoinType.base
    ? new SafeDecimal(strike).lessThanOrEqualTo(price)
    : new SafeDecimal(strike).greaterThanOrEqualTo(price);

/** A rule about the distance from the market's price. While that isn't known, the server's own search is trusted. */
const away =
  (rule: Rule): Rule =>
  (product, percent, price) =>
    !isPositive(price) || rule(product, priceAway(product.dual_type, percent, String(price)), undefined);
export const isAsFar = away(reaches);
export const isNoFarther = away(staysWithin);

const rateOf = ({ annualizedRate }: Candidate) => new SafeDecimal(annualizedRate).times(100);
export const pays: Rule = (product, percent) => rateOf(product).greaterThanOrEqualTo(percent);
export const paysNoMore: Rule = (product, percent) => rateOf(product).lessThanOrEqualTo(percent);

/** 0 is no limit. */
export const endsWithin: Rule = ({ expire_time }, days) =>
  Number(days) === 0 || expire_time - now() <= Number(days) * 24 * hour;
/** What ends within the hour takes no money any more. */
export const isOpen = ({ expire_time }: Pick<Candidate, 'expire_time'>): boolean =>
  expire_time - now() >= hour;
