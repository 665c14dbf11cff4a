import type { BotRecords, BotType, RecordsOf } from '@/bot/kinds/kinds';
import type { OrderHeader, SpotOrder } from '@/spot/orders/SpotOrder';

/** The record of each type of order or bot, by the name of its field. An order has only that of its own type. */
export type InnerRecords = BotRecords & Pick<SpotOrder, 'exchangeCustomOrder'>;

/** Fields of all bots. */
export interface BotHeader extends OrderHeader {
  userId?: string;
  /** Milliseconds, 0 while running. */
  closeTimestamp?: number;
  /** The server's state of the bot itself, such as "running" or "paused". */
  innerStatus?: string;
  /** The server's state of the order that contains the bot. */
  externalStatus?: string;
  /** Reason for the closing of a bot. */
  msg?: string;
  /** Id of the API key used for trading. */
  key_id?: string;
  /** As sent by the server. The app doesn't use it. */
  transferRecord?: unknown;
  /** The user's note about the bot. */
  note?: string;
  /** Note that a leader wrote when closing the bot. */
  closeNote?: string;
  /** For copies: how the bot was copied, such as "copy_trade" or "webshare", and the id of the original bot. */
  copyType?: string;
  copyFrom?: string;
  /** Set if the bot is one of the strategies of a copy bot or leading bot: the id of that bot. */
  copy_bot_order_id?: string;
  /** Public name of a published bot. */
  botName?: string;
  /** Name chosen by the user. */
  customize_name?: string;
  /** Published by another user. Its history comes from the public service. */
  isPublished?: boolean;
  /** In forms: the record with which the form opened. If a value on which a change depends has changed since, nothing is sent. */
  recordWhenOpened?: ExchangeOrder;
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
