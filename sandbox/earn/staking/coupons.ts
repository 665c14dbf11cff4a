// Simulates coupons for a higher yield.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day } from '../../core/spans';
import { formatMoney, type Money } from '../../exchange/money';
import { type Line, periodStart, type Product, productOf, products } from './products';
import type { Boost } from './stakes';

type State = 'unused' | 'using' | 'settling' | 'settled' | 'expired';

/** Increases the yield of one product for some days. */
export interface Coupon {
  txid: string;
  userId: string;
  line: Line;
  /** Relative increase of the yield: 0.1 turns 10% into 11%. */
  rate: Money;
  /** Days of effect, from the time when the user applies it. */
  days: number;
  /** Maximum amount to which the coupon applies. */
  maxAmount: Money;
  /** Time until which the user can apply it. */
  expires: number;
  /** Restricts the coupon to these products. */
  productIds?: readonly string[];
  used?: { product: Product; time: number };
}

/** End of the coupon's effect. 0 if it isn't used yet. */
const endOf = ({ days, used }: Coupon) => (used ? used.time + days * day : 0);

export const stateOf = (coupon: Coupon, now: number): State => {
  const { used, expires } = coupon;
  if (!used) return now < expires ? 'unused' : 'expired';
  const end = endOf(coupon);
  if (now < end) return 'using';
  // The last profit is paid with the period in which the coupon has ended.
  return now < periodStart(used.product, end) + used.product.period ? 'settling' : 'settled';
};

// Money is invested in the parts of a portfolio, so coupons apply to those.
const supports = ({ line, productIds }: Coupon, product: Product) =>
  product.line === line && !product.parts && (!productIds || productIds.includes(product.id));

export const createCoupons = (now: () => number) => {
  const coupons: Coupon[] = [];
  /** Includes coupons that have ended. */
  const usedOn = (userId: string, product: Product) =>
    coupons.filter((coupon) => coupon.userId === userId && coupon.used?.product === product);

  return {
    give: (coupon: Omit<Coupon, 'txid'>) => {
      const created = { txid: `c${coupons.length + 1}`, ...coupon };
      coupons.push(created);
      return created;
    },
    /** The newest first. */
    of: (userId: string) => coupons.filter((coupon) => coupon.userId === userId).toReversed(),
    use: (userId: string, txid: unknown, productId: unknown): Coupon => {
      const coupon = coupons.find((candidate) => candidate.userId === userId && candidate.txid === txid);
      const product = productOf(productId);
      if (!coupon || !supports(coupon, product))
        throw new RejectedRequestError(40020300, 'this coupon is not for this product');
      if (coupon.used) throw new RejectedRequestError(1702, 'the coupon has been used');
      if (stateOf(coupon, now()) === 'expired')
        throw new RejectedRequestError(1701, 'the coupon has expired');
      if (usedOn(userId, product).some((other) => now() < endOf(other)))
        throw new RejectedRequestError(1703, 'another coupon is running');
      coupon.used = { product, time: now() };
      return coupon;
    },
    /** Additional yield by the first coupon that is active within a period. */
    boostOf: (userId: string, product: Product, from: number, to: number): Boost | undefined => {
      for (const coupon of usedOn(userId, product)) {
        const duration = Math.min(to, endOf(coupon)) - Math.max(from, coupon.used?.time ?? 0);
        if (duration > 0) return { rate: coupon.rate, maxAmount: coupon.maxAmount, duration };
      }
      return undefined;
    },
    toWire: (coupon: Coupon) => {
      const { txid, rate, days, maxAmount, expires, used } = coupon;
      return {
        txid,
        bonus_rate: formatMoney(rate),
        effective_days: days,
        max_amount: formatMoney(maxAmount),
        expire_time: expires,
        supported_product_ids: products.filter((entry) => supports(coupon, entry)).map(({ id }) => id),
        state: stateOf(coupon, now()),
        ...(used && { product_id: used.product.id, use_time: used.time, maturity_time: endOf(coupon) }),
      };
    },
  };
};
