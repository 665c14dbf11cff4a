import type { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import type { BotRecords, BotType, ManualOrderType, RecordsOf } from '@/bot/kinds/kinds';
import type { Data } from '@/network/answer/fields';
import type { CustomOrder } from './CustomOrder';

export type InnerRecords = BotRecords & { exchangeCustomOrder: CustomOrder };

/** Fields of all orders and bots. */
export interface OrderHeader {
  id: string;
  userId?: string;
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

/** The records of other types are declared as missing: `if (order.exchangeSROrder)` also narrows the type of the order. */
type OrderWith<Type, Records> = OrderHeader & { orderType: Type } & Records & {
    [Name in Exclude<keyof InnerRecords, keyof Records>]?: undefined;
  };

/** A bot of one or several types. */
export type BotOf<Type extends BotType> = { [Each in Type]: OrderWith<Each, RecordsOf<Each>> }[Type];
export type SpotOrder = OrderWith<ManualOrderType, { exchangeCustomOrder: CustomOrder }>;
/** A bot of a type that this version of the app doesn't support. */
export type UnknownBot = OrderWith<'unknown', object>;

/** An order or bot, with the records of its `orderType`. It is immutable; convert a new server record to update it. */
export type ExchangeOrder = BotOf<BotType> | SpotOrder | UnknownBot;
