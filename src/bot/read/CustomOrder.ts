import type { ExchangeOrderType } from '@/base/trade/orderTypes';

/** An order of the spot market, by hand or by a bot. */
export interface CustomOrder {
  side: string;
  type: ExchangeOrderType;
  price: number;
  /** Ordered, in the base coin. */
  amount: number;
  /** All three are 0 while nothing is filled, and NaN where nobody tells that. */
  avgDealPrice: number;
  filled_amount: number;
  /** In the quote coin. */
  filled_value: number;
  /** NaN where an order has traded, and nobody tells what that has cost. */
  fee: number;
  feeCoin: string;
  source: string;
  feeInQuote?: number;
  feeRefund?: number;
  feeRefundCoin?: string;
  /** What made a bot place it. */
  triggerSource?: string;
  /** Of the latest price against that of the fill. */
  priceChange?: number;
}

/** How much of a coin a fee has taken: unknown as long as the fee is, which may have been taken from either coin. */
export const feeIn = (coin: string, { fee, feeCoin }: Pick<CustomOrder, 'fee' | 'feeCoin'>): number =>
  Number.isNaN(fee) || feeCoin === coin ? fee : 0;
