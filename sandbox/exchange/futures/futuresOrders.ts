import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../core';
import { absolute, divide, formatMoney, minOf, type Money, multiply, roundDown } from '../money';
import { followBookLevel, priceOfLevel } from './bookLevel';
import { bookPrice } from './bookPrice';
import { type FuturesOrder, type FuturesRequest, futuresToWire } from './order';
import { futuresFee, futuresLedgerAccount, type Position, userOf } from './position';
import type { Positions } from './positions';
import { createSettings } from './settings';
import { maxPositionValueAt, tiersOf } from './tiers';
import { createTriggers } from './triggers';

/** Milliseconds between the parts of a large order. */
const partInterval = 5000;

/** Manual futures orders. */
export const createFutures = (core: ExchangeCore, positions: Positions) => {
  const { events, stream, createId, priceOf } = core;
  const orders = new Map<string, FuturesOrder>();
  /** Open orders with the function that stops watching the price, or cancels the timer for the next part. */
  const waiting = new Map<string, () => void>();
  const listeners = new Set<(order: FuturesOrder) => void>();
  const waitingOf = (userId: string) =>
    [...waiting.keys()].flatMap((id) => orders.get(id) ?? []).filter((order) => order.userId === userId);
  const settings = createSettings(
    core,
    positions,
    (userId, pair) =>
      waitingOf(userId).some((order) => !pair || order.pair === pair) || triggers.isWaiting(userId, pair),
  );

  const heldBy = ({ userId, pair, positionSide }: FuturesOrder): Position | undefined =>
    positions
      .of(userId)
      .find(
        (position) => position.pair === pair && (positionSide === 'BOTH' || position.side === positionSide),
      );
  /** The part of a quantity that closes an existing position. */
  const closingPart = (order: FuturesOrder, quantity: Money): Money => {
    const held = heldBy(order);
    const isAgainst = held && held.size > 0n !== (order.side === 'BUY');
    return isAgainst ? minOf(absolute(held.size), quantity) : 0n;
  };
  /** Value by which the unfilled part of an order would increase the user's positions. */
  const openingValue = (order: FuturesOrder): Money => {
    const left = order.quantity - order.filled;
    return order.isReduceOnly
      ? 0n
      : multiply(order.price || priceOf(order.pair), left - closingPart(order, left));
  };
  const marginOf = (order: FuturesOrder): Money => {
    const value = openingValue(order);
    return value / BigInt(settings.leverageOf(order.userId, order.pair)) + multiply(value, futuresFee.taker);
  };
  positions.keepForOrders((userId, coin) =>
    waitingOf(userId).reduce((sum, order) => sum + (order.pair.quote === coin ? marginOf(order) : 0n), 0n),
  );
  const canPay = (wanted: [FuturesOrder, ...FuturesOrder[]]) => {
    const needed = wanted.reduce((sum, order) => sum + marginOf(order), 0n);
    const [{ userId, pair }] = wanted;
    return needed === 0n || needed <= positions.availableOf(userId, pair.quote);
  };

  const pushOrder = (order: FuturesOrder) => {
    stream.push(order.userId, 'velkor_order', order.id, () => futuresToWire(order));
    positions.tell(order.userId);
  };
  const end = (order: FuturesOrder) => {
    order.status = order.filled ? 'closed' : 'canceled';
    waiting.get(order.id)?.();
    waiting.delete(order.id);
    pushOrder(order);
    for (const listener of listeners) listener(order);
  };

  /** Reduces the quantity of reduce-only orders to the size of the position, and cancels them without one. */
  const shrinkClosing = ({ userId, pair }: Pick<FuturesOrder, 'userId' | 'pair'>) => {
    for (const order of waitingOf(userId).filter((open) => open.isReduceOnly && open.pair === pair)) {
      const left = order.quantity - order.filled;
      const part = closingPart(order, left);
      if (part === left) continue;
      order.quantity = order.filled + part;
      if (part) pushOrder(order);
      else end(order);
    }
  };

  /** Fills a part of an order. Ends the order if there is nothing left to close, or not enough margin. */
  const fill = (order: FuturesOrder, quantity: Money, price: Money, rate: Money) => {
    waiting.get(order.id)?.();
    waiting.delete(order.id);
    const { userId, pair, side } = order;
    const part = order.isReduceOnly ? closingPart(order, quantity) : quantity;
    if (!part || !canPay([order])) return end(order);
    const wanted = {
      owner: futuresLedgerAccount(userId),
      pair,
      leverage: settings.leverageOf(userId, pair),
      isIsolated: settings.isIsolated(userId, pair),
    };
    const size = side === 'BUY' ? part : -part;
    const { fee, position } = positions.trade(wanted, heldBy(order), size, price, rate);
    order.filled += part;
    order.cost += multiply(price, part);
    order.fee += fee;
    order.lastTradeTime = events.now();
    order.positionId = position.id;
    shrinkClosing(order);
    return part < quantity || order.filled === order.quantity ? end(order) : pushOrder(order);
  };

  const atMarket = (order: FuturesOrder, quantity: Money) => {
    const { pair, side, price: limit } = order;
    const price = bookPrice(core, pair, side, quantity);
    const isWorse = limit && (side === 'BUY' ? price > limit : price < limit);
    fill(order, quantity, isWorse ? limit : price, futuresFee.taker);
  };
  const scheduleNextPart = (order: FuturesOrder, act: (order: FuturesOrder) => void) => {
    const stop = events.at(events.now() + partInterval, () => act(order));
    waiting.set(order.id, stop);
  };
  const nextSlice = (order: FuturesOrder) => {
    const { pair, quantity, filled } = order;
    const largest = roundDown(divide(tiersOf(pair)[0]?.most ?? 0n, priceOf(pair)), pair.amountDecimals);
    atMarket(order, minOf(quantity - filled, largest));
    if (order.status === 'open') scheduleNextPart(order, nextSlice);
  };

  /** Fills an order whose price is reached; a large one in two parts. */
  const fillWaiting = (order: FuturesOrder) => {
    const { pair, price, quantity, filled } = order;
    const left = quantity - filled;
    const isLarge = !filled && multiply(left, price) > (tiersOf(pair)[0]?.most ?? 0n) / 5n;
    fill(order, isLarge ? roundDown(left / 2n, pair.amountDecimals) : left, price, futuresFee.maker);
    if (order.status === 'open') scheduleNextPart(order, fillWaiting);
  };

  /** Fills an order when its price is reached. The price of an order that follows the book changes meanwhile. */
  const wait = (order: FuturesOrder) => {
    const { pair, side, level } = order;
    const reached = side === 'BUY' ? 'below' : 'above';
    const waitAt = (price: Money) =>
      events.atPrice({ pair, kind: 'last' }, reached, Number(formatMoney(price)), () => fillWaiting(order));
    let stopWaiting = waitAt(order.price);
    if (!level?.isChasing) return stopWaiting;
    const stopChase = followBookLevel(core, level, (price) => {
      if (price === order.price) return;
      stopWaiting();
      order.price = price;
      stopWaiting = waitAt(price);
      pushOrder(order);
    });
    return () => {
      stopWaiting();
      stopChase();
    };
  };

  const prepare = (request: FuturesRequest): FuturesOrder => {
    const { userId, pair, side, type, spending = 0n, isSliced: _isSliced, ...rest } = request;
    const positionMode = settings.of(userId).mode;
    const isOneWay = positionMode === 'BUYSELL';
    const isReduceOnly =
      request.isReduceOnly === true || request.positionSide === (side === 'BUY' ? 'SHORT' : 'LONG');
    if (!isOneWay && request.positionSide === 'BOTH')
      throw new RejectedRequestError(-2023, 'the side of the position is missing');
    const isMarket = type === 'MARKET' || type === 'MARKET_QTY';
    const price = isMarket ? 0n : request.price || (rest.level ? priceOfLevel(core, rest.level) : 0n);
    const latest = priceOf(pair);
    const order: FuturesOrder = {
      ...rest,
      userId,
      pair,
      side,
      type,
      id: createId(),
      positionSide: isOneWay && !isReduceOnly ? 'BOTH' : request.positionSide,
      positionMode,
      isReduceOnly,
      source: request.source ?? 'MANUAL',
      price,
      quantity: roundDown(request.quantity || divide(spending, latest), pair.amountDecimals),
      filled: 0n,
      cost: 0n,
      fee: 0n,
      status: 'open',
      time: events.now(),
    };
    if (order.quantity <= 0n) throw new RejectedRequestError(-2002, 'lowAmount');
    if (!isMarket && price <= 0n) throw new RejectedRequestError(-2001, 'lowPrice');
    if (type === 'POST' && (side === 'BUY' ? price > latest : price < latest))
      throw new RejectedRequestError(-2025, 'the order would not wait');
    if (isReduceOnly && !closingPart(order, order.quantity))
      throw new RejectedRequestError(-2020, 'nothing to reduce');
    return order;
  };

  const check = (wanted: [FuturesOrder, ...FuturesOrder[]]) => {
    const [first] = wanted;
    const { userId, pair } = first;
    const held = heldBy(first);
    const isIncrease = held && held.size > 0n === (first.side === 'BUY');
    const added = wanted.reduce((sum, order) => sum + openingValue(order), 0n);
    const most = maxPositionValueAt(pair, settings.leverageOf(userId, pair));
    if (added && added + (isIncrease ? positions.valueOf(held) : 0n) > most)
      throw new RejectedRequestError(-2024, `more than ${formatMoney(most)} can't be held at this leverage`);
    if (!canPay(wanted)) throw new RejectedRequestError(-2010, 'insufficient balance');
  };

  const start = (order: FuturesOrder, isSliced = false) => {
    const { id, pair, side, type, price, quantity } = order;
    orders.set(id, order);
    const latest = priceOf(pair);
    const isReached = type === 'LIMIT' && (side === 'BUY' ? price >= latest : price <= latest);
    if (isSliced) nextSlice(order);
    else if (!price || isReached) atMarket(order, quantity);
    else {
      waiting.set(id, wait(order));
      pushOrder(order);
    }
    return order;
  };

  const place = (request: FuturesRequest): FuturesOrder => {
    const order = prepare(request);
    check([order]);
    return start(order, request.isSliced);
  };
  const cancel = (order: FuturesOrder) => {
    if (order.status !== 'open') throw new RejectedRequestError(-2011, 'order is not open');
    end(order);
  };

  const triggers = createTriggers(core, positions, {
    place,
    find: (id) => orders.get(id),
    onEnd: (listener) => listeners.add(listener),
  });

  positions.onEnd(({ owner, pair }) => {
    const userId = userOf(owner);
    if (owner === futuresLedgerAccount(userId)) shrinkClosing({ userId, pair });
  });

  return {
    place,
    /** Places all orders of one pair, or none if one of them is invalid. */
    placeAll: (requests: FuturesRequest[]) => {
      const [first, ...others] = requests.map(prepare);
      if (!first) throw new RejectedRequestError(-2002, 'no orders');
      check([first, ...others]);
      return [first, ...others].map((order) => start(order));
    },
    cancel,
    find: (id: string) => orders.get(id),
    of: (userId: string) => [...orders.values()].filter((order) => order.userId === userId),
    settings,
    triggers,
  };
};
