import type { Money } from '../../exchange/money';
import type { Product } from './products';

/** Money that went into a product at one time. */
export interface Stake {
  txid: string;
  userId: string;
  product: Product;
  amount: Money;
  since: number;
  /** When its term is over. */
  end?: number;
  /** At the end of its term, it stays for another one. */
  isRepeated: boolean;
  /** Up to when its profit has been issued. */
  paidTo: number;
}

type Operation = 'issue_profit' | 'claim_profit' | 'stake' | 'un-stake' | 'recur-stake' | 'under-redeem';

/** What has happened to a user's money, as records tell it. */
export interface EarnEvent {
  id: string;
  operation: Operation;
  product: Product;
  amount: Money;
  time: number;
  /** Under which the app has sent it. */
  uniqueId?: string;
  stake?: Stake;
  /** Of issued profit: the product's yearly rate, the same including the coupon, and the coupon's part of the amount. */
  rate?: Money;
  apr?: Money;
  bonus?: Money;
  fee?: Money;
}

export interface Order {
  product: Product;
  amount: Money;
  uniqueId?: string;
  isRepeated?: boolean;
  /** The one stake that is taken out. */
  txid?: string;
}

/** By how much a coupon raises a rate, for how long of some time, and for how much money. */
export interface Boost {
  rate: Money;
  duration: number;
  most: Money;
}
