import type { ExchangeOrderStatus, ManualOrderType } from '@/base/trade/orderTypes';
import type { Data } from '@/network/answer/fields';

/** Fields that spot orders and bots have in common. */
export interface OrderHeader {
  id: string;
  base: string;
  quote: string;
  /** Id of the market. */
  exchange?: string;
  /** Such as "BTC/USDT". */
  symbol: string;
  baseDisplay: string;
  /** The base coin is a leveraged token. */
  isLeverage: boolean;
  /** Creation time in milliseconds. */
  timestamp: number;
  /** Time of the last fill in milliseconds. */
  lastTradeTime?: number;
  state: ExchangeOrderStatus;
  isRunning: boolean;
  /** The server record from which this was converted. */
  originOrderData: Data;
}

/** A spot order, placed by the user or a bot. It is immutable; convert a new server record to update it. */
export interface SpotOrder extends OrderHeader {
  orderType: ManualOrderType;
  /** Purpose of an order placed by a bot, such as "close_position". */
  tag?: string;
  exchangeCustomOrder: CustomOrder;
}

/** Side, size and fills of a spot order. */
export interface CustomOrder {
  side: string;
  type: ManualOrderType;
  /** Limit price. 0 for market orders. */
  price: number;
  /** Ordered amount in the base coin. 0 for market orders by value. */
  amount: number;
  /** Average price of the fills. Like the next two values, 0 before the first fill, and `NaN` if unknown. */
  avgDealPrice: number;
  filled_amount: number;
  /** Value in the quote coin. */
  filled_value: number;
  /** `NaN` for a filled order with an unknown fee. */
  fee: number;
  feeCoin: string;
  /** Always empty at present. */
  source: string;
  /** Fee in the quote coin. Only set for orders of bots, like the next two. */
  feeInQuote?: number;
  /** Refunded part of the fee, in `feeRefundCoin`. In the quote coin if that is undefined. */
  feeRefund?: number;
  feeRefundCoin?: string;
  /** Cause of an order by a bot. */
  triggerSource?: string;
  /** Change of the price since the fill, as a fraction. */
  priceChange?: number;
}

/** Fee in a coin. An unknown fee is returned for both coins, as it may have been taken from either. */
export const feeIn = (coin: string, { fee, feeCoin }: Pick<CustomOrder, 'fee' | 'feeCoin'>): number =>
  Number.isNaN(fee) || feeCoin === coin ? fee : 0;
