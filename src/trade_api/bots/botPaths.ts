/*
 * Decides which of two services handles an operation on a kind of bot, and builds the address for
 * it. The table lists the kinds by operation, `isNewer` looks them up, and `botUrl` picks host and
 * path accordingly. One bot can thus be served by both: a `martingale` gets its `history_chart`
 * from the newer service but is cancelled at the older one.
 */
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { hosts } from '../requests';

const { copy_bot, futures_martingale, futures_smart_trade, gridV4, gridV4Futures, gridV5, martingale, SR } =
  ExchangeOrderType;
const hedge = ExchangeOrderType.gridV4FuturesHedgeGrid;
const all = 'all';

/** Which kinds of bot the newer service serves, by what is wanted of it. All others are with the older one. */
const newerKinds = {
  create: [gridV5, gridV4Futures, hedge, futures_smart_trade, copy_bot, futures_martingale],
  detail: [gridV5, hedge, gridV4Futures, futures_smart_trade, copy_bot, futures_martingale],
  cancel: [gridV5, gridV4Futures, copy_bot, futures_martingale],
  liquidate: all,
  transfer: [copy_bot, gridV4Futures, gridV5, futures_martingale, futures_smart_trade],
  transferRecords: [gridV5, gridV4Futures, futures_martingale],
  transferPages: [gridV5, gridV4Futures],
  transfer_history: [futures_smart_trade],
  trigger_price: [gridV5, gridV4Futures, futures_martingale],
  interrupt: [],
  names: [gridV5, copy_bot, gridV4Futures, hedge, futures_martingale],
  idle_funds: [futures_smart_trade],
  pauses: [gridV5, gridV4Futures],
  gridSettings: [gridV5],
  close_sell_model: all,
  openOrders: [hedge, gridV5, gridV4, gridV4Futures],
  closed_exchange_orders: [gridV5, gridV4],
  history_chart: [gridV4, gridV5, hedge, gridV4Futures, SR, martingale, futures_martingale],
  adjustRecords: [hedge],
  pages: all,
} satisfies Record<string, readonly ExchangeOrderType[] | typeof all>;
/**
 * Taken from the table's keys, so an operation without an entry there doesn't compile.
 */
export type BotOperation = keyof typeof newerKinds;

/**
 * Accepts any text as the kind. One that isn't listed goes to the older service, except for
 * operations marked `all`; an empty list, as for `interrupt`, sends every kind there.
 */
export const isNewer = (operation: BotOperation, type: string): boolean => {
  const kinds: readonly string[] | typeof all = newerKinds[operation];
  // The comparison with `all` has to come first: on that text, `includes` would look for a
  // substring, and `gridV5` would wrongly count as older.
  return kinds === all || kinds.includes(type);
};

/** Where something is wanted of a kind of bot; `rest` follows the kind: "12/cancel/". */
export const botUrl = (operation: BotOperation, type: string, rest = ''): string =>
  isNewer(operation, type)
    ? `${hosts().tradingBotApiHost}/${type}/${rest}`
    : `${hosts().TRADE_HOST}/orders/${type}/${rest}`;
