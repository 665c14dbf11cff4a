// Reads requests to the simulated futures service.

import { consumeTransaction } from '../account/passedTransactions';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { oncePerWorld } from '../core/oncePerWorld';
import { usdPriceOf } from '../exchange/core';
import { readLevel } from '../exchange/futures/bookLevel';
import { type FuturesOrder, type FuturesRequest, typeNames } from '../exchange/futures/order';
import type { TriggerRequest } from '../exchange/futures/trigger';
import { type Money, money, multiply, parseMoney } from '../exchange/money';
import { pageAfter } from '../exchange/pages';
import type { RequestContext } from '../exchange/services/authenticatedRoute';
import type { JsonObject } from '../market/wire';

export const requireOneOf = <Name extends string>(
  names: readonly Name[],
  value: unknown,
  fieldName: string,
): Name => {
  const found = names.find((name) => name === value);
  if (!found) throw new RejectedRequestError(-1, `unknown ${fieldName}`);
  return found;
};
const amountOf = (value: unknown): Money => parseMoney(value) ?? 0n;
const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined);

export const perpetualOf = ({ exchange }: RequestContext, symbol: unknown) => {
  const pair = exchange.market.find(String(symbol));
  if (!pair?.base.endsWith('.PERP')) throw new RejectedRequestError(-1, 'unknown pair');
  return pair;
};

const sides = ['BUY', 'SELL'] as const;
const positionSides = ['LONG', 'SHORT', 'BOTH'] as const;
const types = ['LIMIT', 'POST', 'MARKET', 'MARKET_QTY'] as const;
/** Accepts both spellings of an order type, such as MARKET_QTY and market_qty. */
const typeOf = <Name extends keyof typeof typeNames>(orderTypes: readonly Name[], type: unknown): Name =>
  orderTypes.find((name) => typeNames[name] === type) ?? requireOneOf(orderTypes, type, 'type');

/** MARKET orders are given by value, in `spending`, so their `amount` is ignored. MARKET_QTY orders are given by quantity. */
const quantityOf = ({ type, amount, qty }: JsonObject) => (type === 'MARKET' ? 0n : amountOf(amount ?? qty));

export const readOrder = (context: RequestContext, body: JsonObject = context.body): FuturesRequest => ({
  userId: context.userId,
  pair: perpetualOf(context, body.symbol),
  clientId: textOf(body.client_order_id),
  side: requireOneOf(sides, body.side, 'side'),
  type: typeOf(types, body.type ?? 'LIMIT'),
  positionSide: requireOneOf(positionSides, body.position_side ?? 'BOTH', 'position'),
  isReduceOnly: body.reduce_only === true,
  price: amountOf(body.price),
  quantity: quantityOf(body),
  spending: amountOf(body.spending),
  // Undefined unless the price is taken from a level of the order book.
  level: readLevel(body, perpetualOf(context, body.symbol), body.side === 'BUY'),
});

/** Value in USDT from which an order must be confirmed with a verification. */
const confirmationLimit = money(50_000);

/** The order that each user was last asked to confirm. */
const unconfirmedOrders = oncePerWorld(() => new Map<string, string>());
const contentOf = ({ pair, side, positionSide, type, price, quantity, spending }: FuturesRequest) =>
  [pair.symbol, side, positionSide, type, price, quantity, spending].join(' ');

/** In hedge mode, selling closes a long position, and buying a short one. In one-way mode (BOTH), any order can open a position. */
const isClosingInHedgeMode = ({ positionSide, side }: FuturesRequest) =>
  positionSide === (side === 'BUY' ? 'SHORT' : 'LONG');

/** Rejects orders with a large total value until the user has confirmed them. Those that only close positions don't count. */
export const confirm = ({ world, exchange, account, body }: RequestContext, orders: FuturesRequest[]) => {
  const value = orders
    .filter((order) => !isClosingInHedgeMode(order))
    .reduce((sum, { pair, quantity, price, spending = 0n }) => {
      const orderValue = quantity ? multiply(quantity, price || exchange.priceOf(pair)) : spending;
      return sum + multiply(orderValue, usdPriceOf(exchange, pair.quote));
    }, 0n);
  if (value < confirmationLimit) return;
  const unconfirmed = unconfirmedOrders(world);
  const content = orders.map(contentOf).join();
  // A verification only counts for the order that was last rejected here, so that it can't confirm another one.
  if (!body.txn_id || unconfirmed.get(account.userId) !== content) {
    unconfirmed.set(account.userId, content);
    // The app reads the order to confirm from the error's data.
    throw new RejectedRequestError(40300993, 'the order must be confirmed', body);
  }
  consumeTransaction(world, body.txn_id, account, 'create_order');
};

export const readTrigger = (context: RequestContext): TriggerRequest => {
  const { userId, body } = context;
  // TRAILING_UP_BACK follows a rising price and triggers when it falls back. TRAILING_DOWN_REV is the reverse.
  const comparisons = ['GREATER_EQUAL', 'LESS_EQUAL', 'TRAILING_UP_BACK', 'TRAILING_DOWN_REV'] as const;
  // Distance at which a trailing stop triggers: an amount, or a fraction of the price.
  const callbacks = ['CALLBACK_RANGE', 'CALLBACK_RATE'] as const;
  return {
    userId,
    pair: perpetualOf(context, body.symbol),
    side: requireOneOf(sides, body.side, 'side'),
    // CLOSE closes the whole position.
    type: typeOf([...types, 'CLOSE'], body.type ?? 'MARKET_QTY'),
    positionSide: requireOneOf(positionSides, body.position_side ?? 'BOTH', 'position'),
    priceKind: body.trigger_price_type === 'MARKPRICE' ? 'mark' : 'last',
    comparison: requireOneOf(comparisons, body.trigger_type, 'comparison'),
    price: amountOf(body.trigger_price),
    // Limit price of the order that is placed when the trigger price is reached.
    limit: amountOf(body.price),
    quantity: amountOf(body.amount),
    spending: amountOf(body.spending),
    callback: body.callback_value
      ? {
          type: requireOneOf(callbacks, body.callback_type ?? 'CALLBACK_RANGE', 'callback'),
          value: amountOf(body.callback_value),
        }
      : undefined,
    activation: amountOf(body.activation_price) || undefined,
    // The order, trigger or position to which this trigger is attached, if any.
    orderId: textOf(body.trigger_order_id),
    triggerId: textOf(body.trigger_trigger_id),
    positionId: textOf(body.trigger_position_id),
  };
};

/** A page of records, the newest first. The cursor is the id of the last record; empty on the last page. */
export const pageOf = <Entry extends { id: string }>(
  { query }: RequestContext,
  name: string,
  records: Entry[],
  toWire: (record: Entry) => object,
) => {
  const { limit = 20, page_cursor } = query;
  const newest = records.toReversed();
  const page = pageAfter(newest, page_cursor, limit);
  const lastRecord = page.at(-1);
  return { [name]: page.map(toWire), next_page_cursor: lastRecord === newest.at(-1) ? '' : lastRecord?.id };
};

/** Filters records by the query's pair, if there is one. */
export const matchesQueryPair =
  ({ query: { symbol } }: RequestContext) =>
  ({ pair }: Pick<FuturesOrder, 'pair'>) =>
    !symbol || pair.symbol === symbol;

export const splitNames = (names?: string) => names?.split(',').filter(Boolean) ?? [];
