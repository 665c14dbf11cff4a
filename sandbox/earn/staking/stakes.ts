// Describes simulated investments in earn products.

import type { Money } from '../../exchange/money';
import type { Product } from './products';

/** A single investment in a product. */
export interface Stake {
  txid: string;
  userId: string;
  product: Product;
  amount: Money;
  /** Start, or the last renewal. */
  since: number;
  /** End of its term. Undefined for products without one. */
  end?: number;
  /** Renewed at the end of its term. */
  isRepeated: boolean;
  /** Profit has been paid up to this time. */
  paidTo: number;
}

/**
 * `issue_profit` pays profit, which stays in the product until `claim_profit` moves it to the spot account. `recur-stake` renews
 * a stake, and `under-redeem` is a redemption that is not paid out yet.
 */
type Operation = 'issue_profit' | 'claim_profit' | 'stake' | 'un-stake' | 'recur-stake' | 'under-redeem';

/** An event in a user's history. */
export interface EarnEvent {
  id: string;
  operation: Operation;
  product: Product;
  amount: Money;
  time: number;
  /** Client id of the request. */
  uniqueId?: string;
  /** Undefined for profit, and for redemptions that aren't limited to one stake. */
  stake?: Stake;
  /** For paid profit: the yearly rate without a coupon, 0.05 for 5%. */
  rate?: Money;
  /** For paid profit: the yearly rate including the coupon. */
  apr?: Money;
  /** For paid profit: the part of `amount` that comes from the coupon. */
  bonus?: Money;
  /** For early redemption. */
  fee?: Money;
}

/** An investment, or a redemption. */
export interface Order {
  product: Product;
  amount: Money;
  uniqueId?: string;
  isRepeated?: boolean;
  /** Redeems only this stake. */
  txid?: string;
}

/** Effect of a coupon on the yield of a period. */
export interface Boost {
  /** Relative increase of the yield: 0.1 turns 5% into 5.5%. */
  rate: Money;
  /** Milliseconds of the period during which the coupon is active. */
  duration: number;
  /** The coupon only applies to this amount of the user's investment. */
  maxAmount: Money;
}
