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
