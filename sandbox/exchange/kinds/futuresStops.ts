// Simulates the stops of futures bots.

import type { JsonObject } from '../../market/wire';
import { isClosingTrade, type OpenOrder, type TradingDesk } from '../bots/bot';
import { absolute, type Money, multiply, parseMoney, sumOf } from '../money';
import { type PositionBook, totalResultOf } from './positionBook';
import { type DelayedStop, stopTypeOf, watchCondition } from './stops';

type StopType = NonNullable<ReturnType<typeof stopTypeOf>>;
type Side = 'below' | 'above';
/** Neutral grids have a second limit price, for their upper stop-loss. */
type LimitField = 'limit_price' | 'limit_high_price';
export const bothStops: readonly StopType[] = ['profit_stop', 'loss_stop'];

interface StopOptions {
  /** The investment that stops given as a ratio refer to. */
  invested: () => Money;
  /** Called when a stop is reached. Ends the bot by default. */
  finish?: (reason: StopType) => void;
  /**
   * Called when a reached stop waits for its limit price. From then on, the bot must not open anything. Without this function, all
   * stops close at the market price.
   */
  halt?: () => void;
}

/** `isBeyond`: the condition holds now. `begin` starts a watch that calls `reach`, and returns the function to cancel it. */
interface Stop {
  isBeyond: () => boolean;
  begin: (reach: () => void) => () => void;
  act: () => void;
}

/**
 * Stop-loss and take-profit of a futures bot, by price or by profit. `books`: the bot's positions. `settings`: its record, with
 * the field names of the server.
 *
 * - Long bots stop their loss below the price, short ones above it.
 * - Neutral grids have a price stop on each side.
 * - Hedge grids specify the direction from which the price reaches the level.
 */
export const createFuturesStops = (
  desk: TradingDesk,
  books: readonly PositionBook[],
  settings: JsonObject,
  {
    invested,
    finish = (reason) => desk.end(reason, { close_sell_model: settings[`${reason}_sell_model`] }),
    halt,
  }: StopOptions,
) => {
  const totalProfit = totalResultOf(desk, books);
  let watches: (() => void)[] = [];
  let watchedTypes = bothStops;
  /**
   * `side`: for hedge grids whose request doesn't specify a direction. It follows from the price when the stop was set, and must not
   * change with the price afterwards.
   */
  const states: Record<StopType, DelayedStop & { side?: Side }> = { profit_stop: {}, loss_stop: {} };
  /** The reached stop that waits for its limit price. `begin` starts this, and returns the function to cancel it. */
  let waitingStop: { name: StopType; order: OpenOrder; begin: () => () => void } | undefined;
  const stopWatching = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  /** Closes at the stop's limit price, if it has one. That can happen later than the stop, or never. */
  const finishAtLimit = (name: StopType, limitField: LimitField) => () => {
    const isLimited = settings[`${name}_type`] === 'price_limit';
    const limitPrice = isLimited ? parseMoney(settings[`${name}_${limitField}`]) : undefined;
    const size = sumOf(books, (book) => book.size());
    const isSelling = size > 0n;
    if (
      !halt ||
      !limitPrice ||
      !size ||
      (isSelling ? desk.price() >= limitPrice : desk.price() <= limitPrice)
    )
      return finish(name);
    settings.close_order_type = limitField === 'limit_price' ? 'limit' : 'limitHigh';
    // The limit order is always filled as a whole.
    settings.closed_base_amount = '0';
    waitingStop = {
      name,
      order: { side: isSelling ? 'sell' : 'buy', price: limitPrice, amount: absolute(size) },
      begin: () => desk.atPrice(isSelling ? 'above' : 'below', limitPrice, () => finish(name)),
    };
    halt();
    watch(watchedTypes);
    desk.changed();
  };
  const priceStop = (name: StopType, side: Side, level: Money, limitField: LimitField): Stop => ({
    isBeyond: () => (side === 'above' ? desk.price() >= level : desk.price() <= level),
    begin: (reach) => desk.atPrice(side, level, reach),
    act: finishAtLimit(name, limitField),
  });
  const profitStop = (name: StopType, levelNow: () => Money): Stop => {
    const side = name === 'profit_stop' ? 'above' : 'below';
    return {
      isBeyond: () =>
        side === 'above' ? totalProfit.total() >= levelNow() : totalProfit.total() <= levelNow(),
      begin: (reach) => totalProfit.when(side, levelNow, reach),
      act: () => finish(name),
    };
  };
  /** The take-profit of a neutral grid is a number of trades. */
  const tradeCountStop = (count: number): Stop => {
    const isBeyond = () => desk.trades.filter(isClosingTrade).length >= count;
    return {
      isBeyond,
      begin: (reach) =>
        // Reached through an event, as `watchHoldings` expects a function that cancels it.
        desk.watchHoldings(() => (isBeyond() ? desk.at(desk.now(), reach) : undefined)),
      act: () => finish('profit_stop'),
    };
  };

  const sideOf = (level: Money): Side => (level > desk.price() ? 'above' : 'below');
  const stopsOf = (name: StopType): Stop[] => {
    const value = parseMoney(settings[name]) ?? 0n;
    const type = String(settings[`${name}_type`] || 'price');
    // Types that don't start with "price" refer to the profit: as a ratio of the investment, or as an amount.
    if (!type.startsWith('price'))
      // The value of a loss stop is negative: with a positive one, the bot would end immediately.
      return value
        ? [profitStop(name, () => (type === 'profit_ratio' ? multiply(invested(), value) : value))]
        : [];
    const isNeutral = settings.trend === 'no_trend';
    if (isNeutral && name === 'profit_stop') return value ? [tradeCountStop(Number(settings[name]))] : [];
    const sideByDirection = { '1': 'above', '-1': 'below' } as const;
    // The two grids of a hedge have trends, but the stops of the whole hedge have none.
    const isHedge = settings.trend === undefined;
    const direction = isHedge && String(settings[`${name}_direction`]);
    // Neutral grids have an upper stop-loss besides the lower one. Both names refer to displayed prices, which coin-margined pairs
    // invert.
    const [lowSide, highSide]: [Side, Side] =
      desk.pair.kind === 'coinMargined' ? ['above', 'below'] : ['below', 'above'];
    const defaultSideOf = (): Side => {
      if (isNeutral) return lowSide;
      if (isHedge) return (states[name].side ??= sideOf(value));
      const isShort = settings.trend === 'short';
      return (name === 'profit_stop') === isShort ? 'below' : 'above';
    };
    const defaultSide = defaultSideOf();
    const side = direction === '1' || direction === '-1' ? sideByDirection[direction] : defaultSide;
    const highPrice = parseMoney(settings[`${name}_high`]) ?? 0n;
    return [
      ...(value ? [priceStop(name, side, value, 'limit_price')] : []),
      ...(highPrice ? [priceStop(name, highSide, highPrice, 'limit_high_price')] : []),
    ];
  };

  /**
   * Watches the given stops with the current settings, and cancels all earlier watches. Returns true if one of them is reached
   * already, so that the caller opens nothing before it acts.
   */
  const watch = (stopTypes: readonly StopType[] = bothStops): boolean => {
    stopWatching();
    watchedTypes = stopTypes;
    settings.tpsl_close_pending = waitingStop !== undefined;
    delete settings.reason_by;
    if (waitingStop) {
      settings.reason_by = waitingStop.name;
      watches.push(waitingStop.begin());
    }
    let isReached = waitingStop !== undefined;
    // The price can turn before a take-profit reaches its limit, so the stop-loss still applies. The reverse can't happen.
    const activeTypes = stopTypes.filter(
      (name) => !waitingStop || (name === 'loss_stop' && waitingStop.name !== name),
    );
    for (const name of bothStops) if (!activeTypes.includes(name)) delete states[name].reachedSince;
    for (const name of activeTypes)
      for (const { isBeyond, begin, act } of stopsOf(name)) {
        const delay = settings[`${name}_delay`];
        const isReachedNow = !Number(delay || 0) && isBeyond();
        isReached ||= isReachedNow;
        watches.push(
          isReachedNow
            ? desk.at(desk.now(), act)
            : watchCondition(desk, delay, isBeyond, begin, act, states[name]),
        );
      }
    return isReached;
  };

  return {
    watch,
    /** A reached stop waits for its limit price. */
    isClosing: () => waitingStop !== undefined,
    /** The order that closes the position at the limit price of a reached stop. */
    closingOrder: () => waitingStop?.order,
    /** Call this when the bot ends. */
    stopWatching: () => {
      stopWatching();
      waitingStop = undefined;
      settings.tpsl_close_pending = false;
    },
    /**
     * Applies a changed stop to the settings. If the bot has started, call `watch` afterwards. Returns false if the entry is not
     * about a stop.
     */
    change: ({
      type,
      value,
      price = value,
      stop_high_price,
      stop_type,
      stop_delay,
      ...others
    }: JsonObject) => {
      const name = stopTypeOf(type);
      if (!name) return false;
      if (waitingStop?.name === name) waitingStop = undefined;
      states[name] = {};
      settings[name] = price ?? '';
      // Missing fields keep their value, null removes it.
      if (stop_high_price !== undefined) settings[`${name}_high`] = stop_high_price ?? '';
      for (const field of ['limit_price', 'limit_high_price'])
        if (others[field] !== undefined) settings[`${name}_${field}`] = others[field] ?? '';
      // Not kept if it is missing: with a new price, the old direction could trigger the stop immediately.
      settings[`${name}_direction`] = others.direction;
      settings[`${name}_sell_model`] = others[`${name}_sell_model`] ?? settings[`${name}_sell_model`];
      if (stop_type !== undefined) settings[`${name}_type`] = stop_type;
      if (stop_delay !== undefined) settings[`${name}_delay`] = stop_delay;
      return true;
    },
  };
};
