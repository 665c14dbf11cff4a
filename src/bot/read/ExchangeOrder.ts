import type { ExchangeOrderStatus, ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Data } from '@/network/answer/fields';
import type { InnerRecords } from './innerRecords';

/**
 * Every order and bot that the app shows or acts on: what all have in common, and one inner record of its kind. It is a
 * snapshot: whoever wants it newer converts the server's newer record.
 */
export interface ExchangeOrder extends Partial<InnerRecords> {
  id: string;
  userId?: string;
  orderType: ExchangeOrderType;
  base: string;
  quote: string;
  /** The market's id. */
  exchange?: string;
  /** "BTC/USDT" */
  symbol: string;
  baseDisplay: string;
  isLeverage: boolean;
  timestamp: number;
  lastTradeTime?: number;
  /** Of orders that a bot has placed. */
  lastTradeTimestamp?: number;
  tag?: string;
  /** 0 while it runs. */
  closeTimestamp?: number;
  state: ExchangeOrderStatus;
  isRunning: boolean;
  /** The bot's own state, and the server's state of its order, both as they came. */
  innerStatus?: string;
  externalStatus?: string;
  /** Why a bot has ended. */
  msg?: string;
  /** The trading key that it runs on. */
  key_id?: string;
  transferRecord?: unknown;
  note?: string;
  closeNote?: string;
  copyType?: string;
  copyFrom?: string;
  /** The copy bot that runs it. */
  copy_bot_order_id?: string;
  botName?: string;
  /** The name that the user gave. */
  customize_name?: string;
  /** Somebody published it: everybody may see it, and other services than one's own tell what it has done. */
  isPublished?: boolean;
  originOrderData: Data;
}
