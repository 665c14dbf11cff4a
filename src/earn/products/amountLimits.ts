import type { EarnBalance, EarnProduct, ProductQuota } from '@/earn/terms';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// How much the user can invest in an earn product, such as a fixed deposit, and how much they can redeem.

/** The user's holding of a product, and what they can still invest. Fields are undefined while loading; no holding is "0". */
export interface UserProduct {
  holding?: EarnBalance;
  quota?: Partial<ProductQuota>;
  /** Available balance in the coin of the product. */
  available?: Numeric;
}

export interface Limits {
  min: SafeDecimal;
  /** Infinite without a limit. NaN for redemptions while the holding is unknown. */
  max: SafeDecimal;
  /** Available balance, for investments only. Undefined while unknown. */
  available?: SafeDecimal;
  /** Marks limits of redemptions: the whole holding can always be redeemed, even below the minimum. */
  isRedemption?: boolean;
  /** For redemptions of a part: the minimum that must stay invested. Default: 0. */
  minRemainder?: SafeDecimal;
}

/** Finds the limits of a product for the user. Each kind of product selects one of the functions below. */
export type FindLimits = (
  product: EarnProduct,
  userProduct: UserProduct,
) => { invest: Limits; redeem: Limits };

const smallest = (amounts: readonly (Numeric | undefined)[]) =>
  SafeDecimal.min(Infinity, ...amounts.filter((amount) => amount !== undefined));

/** Minimum investment; 0 if the server omits it. */
export const minAmountOf = ({ min_amount = '0' }: Pick<EarnProduct, 'min_amount'>) =>
  new SafeDecimal(min_amount);

/** Limits for investing in a product and for redeeming from it. */
export const limitsOf: FindLimits = (product, { holding, quota, available }) => {
  const min = minAmountOf(product);
  const quotaLimit = smallest([
    quota?.user_quota_available,
    quota?.product_quota_available,
    product.max_amount,
  ]);
  return {
    invest: {
      min,
      max: quotaLimit.toDecimalPlaces(8),
      available: available === undefined ? undefined : new SafeDecimal(available),
    },
    redeem: {
      min: new SafeDecimal(0),
      max: new SafeDecimal(orNaN(holding?.amount)),
      isRedemption: true,
      minRemainder: min,
    },
  };
};

/** Same as `limitsOf`, for kinds whose minimum also applies to redemptions. */
export const limitsWithMinRedemption: FindLimits = (...args) => {
  const { invest, redeem } = limitsOf(...args);
  return { invest, redeem: { ...redeem, min: invest.min } };
};

/** Whether nothing can be invested now. Unknown limits don't count. */
export const hasNoCapacity = ({ min, max }: Limits): boolean => max.lessThanOrEqualTo(0) || max.lessThan(min);
