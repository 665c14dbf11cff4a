import type { BotRecords, BotType, RecordsOf } from '@/bot/kinds/kinds';
import type { OrderHeader, SpotOrder } from '@/order/spot/SpotOrder';

export type InnerRecords = BotRecords & Pick<SpotOrder, 'exchangeCustomOrder'>;

/** Fields of all bots. */
export interface BotHeader extends OrderHeader {
  userId?: string;
  /** Milliseconds, 0 while running. */
  closeTimestamp?: number;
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
  /** For copies: their type, and the id of the original bot. */
  copyType?: string;
  copyFrom?: string;
  /** Id of the copy bot that it belongs to. */
  copy_bot_order_id?: string;
  /** Public name of a published bot. */
  botName?: string;
  /** Name chosen by the user. */
  customize_name?: string;
  /** Published by another user. Its history comes from the public service. */
  isPublished?: boolean;
}

/** Declares the records of other types as missing, so that `if (order.exchangeSROrder)` narrows the type of the order. */
type WithoutOtherRecords<Order> = Order & { [Name in Exclude<keyof InnerRecords, keyof Order>]?: undefined };

/** A bot of one or several types. */
export type BotOf<Type extends BotType> = {
  [SingleType in Type]: WithoutOtherRecords<BotHeader & { orderType: SingleType } & RecordsOf<SingleType>>;
}[Type];
/** A bot of a type that this version of the app doesn't support. */
export type UnknownBot = WithoutOtherRecords<BotHeader & { orderType: 'unknown' }>;

/** An order or bot, with the records of its `orderType`. It is immutable; convert a new server record to update it. */
export type ExchangeOrder = BotOf<BotType> | UnknownBot | WithoutOtherRecords<BotHeader & SpotOrder>;
