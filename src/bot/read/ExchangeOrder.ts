import type { ExchangeOrderStatus, ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Data } from '@/network/answer/fields';
import type { InnerRecords } from './innerRecords';

/** An order or bot: common fields, and one record for its type. It is immutable; convert a new server record to update it. */
export interface ExchangeOrder extends Partial<InnerRecords> {
  id: string;
  userId?: string;
  orderType: ExchangeOrderType;
  base: string;
  quote: string;
  /** Id of the market. */
  exchange?: string;
  /** Such as "BTC/USDT". */
  symbol: string;
  baseDisplay: string;
  isLeverage: boolean;
  timestamp: number;
  lastTradeTime?: number;
  /** For orders placed by a bot. */
  lastTradeTimestamp?: number;
  tag?: string;
  /** 0 while running. */
  closeTimestamp?: number;
  state: ExchangeOrderStatus;
  isRunning: boolean;
  /** Unconverted states of the bot and of its order. */
  innerStatus?: string;
  externalStatus?: string;
  /** Reason for the closing of a bot. */
  msg?: string;
  /** Id of the API key used for trading. */
  key_id?: string;
  transferRecord?: unknown;
  note?: string;
  closeNote?: string;
  copyType?: string;
  copyFrom?: string;
  /** Id of the copy bot that it belongs to. */
  copy_bot_order_id?: string;
  botName?: string;
  /** Name chosen by the user. */
  customize_name?: string;
  /** Published by another user. Its history comes from the public service. */
  isPublished?: boolean;
  originOrderData: Data;
}
