import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import type { Core } from '../core';
import { cut, least, type Money, over, textOf, times } from '../money';
import { futuresFee, type Position, type Positions } from './positions';

export interface FuturesOrder {
  id: string;
  userId: string;
  clientId?: string;
  pair: Pair;
  side: 'BUY' | 'SELL';
  type: 'LIMIT' | 'POST' | 'MARKET' | 'MARKET_QTY';
  /** Which position it is for; BOTH where the account holds one a pair. */
  positionSide: 'LONG' | 'SHORT' | 'BOTH';
  isReduceOnly: boolean;
  /** 0 for a market order. */
  price: Money;
  quantity: Money;
  filled: Money;
  average: Money;
  fee: Money;
  status: 'open' | 'closed' | 'canceled';
  time: number;
}

export type FuturesRequest = Pick<
  FuturesOrder,
  'userId' | 'clientId' | 'pair' | 'side' | 'type' | 'positionSide' | 'isReduceOnly' | 'price' | 'quantity'
>;

interface Settings {
  /** One position a pair, or one for each direction. */
  mode: 'BUYSELL' | 'OPENCLOSE';
  leverages: Map<string, number>;
  isolated: Set<string>;
}

const usualLeverage = 10;
export const highestLeverage = 100;

const absolute = (amount: Money) => (amount < 0n ? -amount : amount);

/** Orders by hand on the perpetual market. */
export const createFutures = (core: Core, positions: Positions) => {
  const { events, stream, createId, priceOf } = core;
  const orders = new Map<string, FuturesOrder>();
  const waiting = new Map<string, () => void>();
  const settings = new Map<string, Settings>();
  const settingsOf = (userId: string): Settings => {
    const known = settings.get(userId) ?? { mode: 'BUYSELL', leverages: new Map(), isolated: new Set() };
    settings.set(userId, known);
    return known;
  };
  const leverageOf = (userId: string, { symbol }: Pair) =>
    settingsOf(userId).leverages.get(symbol) ?? usualLeverage;

  const heldBy = ({ userId, pair, positionSide }: FuturesRequest): Position | undefined =>
    positions
      .of(userId)
      .find(
        (position) => position.pair === pair && (positionSide === 'BOTH' || position.side === positionSide),
      );
  /** How much of an order closes what is held. */
  const closingPart = (request: FuturesRequest): Money => {
    const held = heldBy(request);
    const isAgainst = held && held.size > 0n !== (request.side === 'BUY');
    return isAgainst ? least(absolute(held.size), request.quantity) : 0n;
  };

  const marginOf = (order: FuturesOrder, price: Money): Money =>
    times(price, order.quantity - closingPart(order)) / BigInt(leverageOf(order.userId, order.pair));

  const tell = (order: FuturesOrder) =>
    stream.push(order.userId, 'velkor_order', order.id, () => futuresToWire(order));

  const fill = (order: FuturesOrder, price: Money, rate: Money) => {
    const { userId, pair, side } = order;
    const open = order.isReduceOnly ? closingPart(order) : order.quantity;
    order.status = open ? 'closed' : 'canceled';
    waiting.delete(order.id);
    if (open) {
      const wanted = {
        userId,
        pair,
        leverage: leverageOf(userId, pair),
        isIsolated: settingsOf(userId).isolated.has(pair.symbol),
      };
      const { fee } = positions.trade(wanted, heldBy(order), side === 'BUY' ? open : -open, price, rate);
      Object.assign(order, { filled: open, average: price, fee });
    }
    tell(order);
  };

  const place = (request: FuturesRequest): FuturesOrder => {
    const { userId, pair, side, type, positionSide } = request;
    const isReduceOnly = request.isReduceOnly || positionSide === (side === 'BUY' ? 'SHORT' : 'LONG');
    const latest = priceOf(pair);
    const isMarket = type === 'MARKET' || type === 'MARKET_QTY';
    const price = isMarket ? 0n : request.price;
    // A market order by value names what it is worth.
    const wanted = type === 'MARKET' ? over(request.quantity, latest) : request.quantity;
    const quantity = cut(wanted, pair.amountDecimals);
    if (quantity <= 0n) throw new Refusal(-2002, 'lowAmount');
    if (!isMarket && price <= 0n) throw new Refusal(-2001, 'lowPrice');
    const order: FuturesOrder = {
      ...request,
      isReduceOnly,
      price,
      quantity,
      id: createId(),
      filled: 0n,
      average: 0n,
      fee: 0n,
      status: 'open',
      time: events.now(),
    };
    const closing = closingPart(order);
    if (isReduceOnly && !closing) throw new Refusal(-2020, 'nothing to reduce');
    const margin = isReduceOnly ? 0n : marginOf(order, price || latest);
    const kept = [...orders.values()]
      .filter((other) => other.userId === userId && other.status === 'open' && !other.isReduceOnly)
      .filter((other) => other.pair.quote === pair.quote)
      .reduce((sum, other) => sum + marginOf(other, other.price), 0n);
    if (margin && margin + kept > positions.availableOf(userId, pair.quote))
      throw new Refusal(-2010, 'insufficient balance');
    orders.set(order.id, order);
    const isThere = side === 'BUY' ? price >= latest : price <= latest;
    if (isMarket || (isThere && type === 'LIMIT')) fill(order, latest, futuresFee.taker);
    else {
      const reached = side === 'BUY' ? 'below' : 'above';
      const act = () => fill(order, price, futuresFee.maker);
      waiting.set(order.id, events.atPrice({ pair, kind: 'last' }, reached, Number(textOf(price)), act));
    }
    tell(order);
    return order;
  };

  return {
    place,
    cancel: (order: FuturesOrder) => {
      if (order.status !== 'open') throw new Refusal(-2011, 'order is not open');
      waiting.get(order.id)?.();
      waiting.delete(order.id);
      order.status = 'canceled';
      tell(order);
    },
    find: (id: string) => orders.get(id),
    of: (userId: string) => [...orders.values()].filter((order) => order.userId === userId),
    settingsOf,
    leverageOf,
    setLeverage: (userId: string, pair: Pair, leverage: number) => {
      if (!(leverage >= 1 && leverage <= highestLeverage)) throw new Refusal(-2021, 'invalid leverage');
      settingsOf(userId).leverages.set(pair.symbol, leverage);
      for (const position of positions.of(userId)) if (position.pair === pair) position.leverage = leverage;
      positions.tell(userId);
    },
    setMode: (userId: string, mode: Settings['mode']) => {
      const isBusy =
        orders.size > 0 &&
        [...orders.values()].some((order) => order.userId === userId && order.status === 'open');
      if (positions.of(userId).length || isBusy) throw new Refusal(-2022, 'positions or orders are open');
      settingsOf(userId).mode = mode;
    },
  };
};

/** An order as it travels. */
export const futuresToWire = (order: FuturesOrder) => ({
  id: order.id,
  client_order_id: order.clientId,
  symbol: order.pair.symbol,
  side: order.side,
  type: order.type,
  position_side: order.positionSide,
  reduce_only: order.isReduceOnly,
  price: textOf(order.price),
  qty: textOf(order.quantity),
  filled_qty: textOf(order.filled),
  avg_price: textOf(order.average),
  fee: textOf(order.fee),
  status: order.status,
  created_time: order.time,
});
