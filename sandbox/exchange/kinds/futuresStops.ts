// Simulates the stops of futures bots.

import type { JsonObject } from '../../market/wire';
import type { OpenOrder } from '../bots/bot';
import { isClosingTrade } from '../bots/history';
import type { TradingDesk } from '../bots/tradingDesk';
import { absolute, type Money, parseMoney, sumOf } from '../money';
import {
  changeStopSettings,
  type Side,
  type StopLevel,
  stopLevelsOf,
  type StopType,
} from './futuresStopSettings';
import type { PositionBook } from './positionBook';
import { type DelayedStop, stopTypeOf, watchCondition } from './stops';
import { totalProfitOf } from './totalProfit';
import { createWatches } from './watches';

export const bothStops: readonly StopType[] = ['profit_stop', 'loss_stop'];

const isAtOrBeyond = (side: Side, current: Money, level: Money) =>
  side === 'above' ? current >= level : current <= level;

interface Watchable {
  /** Whether the level is reached now. */
  isReached: () => boolean;
  /** Starts a watch that calls `act` when the level is reached, and returns the function to cancel it. */
  whenReached: (act: () => void) => () => void;
}

const watchableOf = (
  level: StopLevel,
  desk: TradingDesk,
  totalProfit: ReturnType<typeof totalProfitOf>,
): Watchable => {
  if (level.by === 'price')
    return {
      isReached: () => isAtOrBeyond(level.side, desk.price(), level.price),
      whenReached: (act) => desk.atPrice(level.side, level.price, act),
    };
  if (level.by === 'profit')
    return {
      isReached: () => isAtOrBeyond(level.side, totalProfit.total(), level.levelNow()),
      whenReached: (act) => totalProfit.when(level.side, level.levelNow, act),
    };
  const isReached = () => desk.trades.filter(isClosingTrade).length >= level.count;
  return {
    isReached,
    whenReached: (act) =>
      // Reached through an event, as `watchBalances` expects a function that cancels it.
      desk.watchBalances(() => (isReached() ? desk.at(desk.now(), act) : undefined)),
  };
};

/** A reached stop whose limit order isn't filled yet. */
interface PendingClose {
  stopType: StopType;
  order: OpenOrder;
}
/** The side of its limit price on which an order is filled. */
const fillingSideOf = ({ side }: Pick<OpenOrder, 'side'>): Side => (side === 'sell' ? 'above' : 'below');

/** The order that closes the positions at the limit price of a reached stop. Undefined if they can be closed now. */
const closingOrderOf = (
  stopType: StopType,
  level: StopLevel,
  settings: JsonObject,
  desk: TradingDesk,
  books: readonly PositionBook[],
): OpenOrder | undefined => {
  if (level.by !== 'price' || settings[`${stopType}_type`] !== 'price_limit') return undefined;
  const price = parseMoney(settings[`${stopType}_${level.limitField}`]);
  const size = sumOf(books, (book) => book.size());
  if (!price || !size) return undefined;
  const order = { side: size > 0n ? 'sell' : 'buy', price, amount: absolute(size) } as const;
  return isAtOrBeyond(fillingSideOf(order), desk.price(), price) ? undefined : order;
};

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

/**
 * Stop-loss and take-profit of a futures bot. `books`: the bot's positions. `settings`: its record, with the field names of the
 * server.
 *
 * A reached stop closes the bot at the market price. If the stop has a limit price, it closes the bot once the price is there, which
 * can happen later or never.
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
  const totalProfit = totalProfitOf(desk, books);
  let pendingClose: PendingClose | undefined;
  /** The stops that the bot has chosen in its last call of `watch`. */
  let chosenStops = bothStops;
  /**
   * Kept when the watches are renewed. `initialSide`: for a hedge, the side of the price on which a stop was set. It must not change
   * when the price crosses the stop.
   */
  const states: Record<StopType, DelayedStop & { initialSide?: Side }> = { profit_stop: {}, loss_stop: {} };
  const watches = createWatches();

  const isActive = (stopType: StopType) => {
    if (!chosenStops.includes(stopType)) return false;
    if (!pendingClose) return true;
    // The price can turn before a take-profit reaches its limit, so the stop-loss still applies. The reverse can't happen.
    return pendingClose.stopType === 'profit_stop' && stopType === 'loss_stop';
  };
  const levelsOf = (stopType: StopType) => {
    const state = states[stopType];
    const initialSideOf = (price: Money) => (state.initialSide ??= price > desk.price() ? 'above' : 'below');
    return stopLevelsOf(stopType, settings, { pair: desk.pair, invested, initialSideOf });
  };

  const onReached = (stopType: StopType, level: StopLevel) => {
    const order = halt && closingOrderOf(stopType, level, settings, desk, books);
    if (!order) return finish(stopType);
    pendingClose = { stopType, order };
    const isUpperStop = level.by === 'price' && level.limitField === 'limit_high_price';
    settings.close_order_type = isUpperStop ? 'limitHigh' : 'limit';
    // The limit order is always filled as a whole.
    settings.closed_base_amount = '0';
    halt?.();
    watch(chosenStops);
    desk.changed();
  };
  /** Returns whether the level is reached already. */
  const watchLevel = (stopType: StopType, level: StopLevel): boolean => {
    const watchable = watchableOf(level, desk, totalProfit);
    const act = () => onReached(stopType, level);
    const delay = settings[`${stopType}_delay`];
    const actsNow = !Number(delay || 0) && watchable.isReached();
    watches.add(
      actsNow
        ? desk.at(desk.now(), act)
        : watchCondition(desk, { ...watchable, act, delay, delayedStop: states[stopType] }),
    );
    return actsNow;
  };

  /**
   * Watches the given stops with the current settings, and cancels all earlier watches. Returns true if one of them is reached
   * already, so that the caller opens nothing before it acts.
   */
  const watch = (stopTypes: readonly StopType[] = bothStops): boolean => {
    watches.stopWatching();
    chosenStops = stopTypes;
    settings.tpsl_close_pending = pendingClose !== undefined;
    delete settings.reason_by;
    if (pendingClose) {
      const { stopType, order } = pendingClose;
      settings.reason_by = stopType;
      watches.add(desk.atPrice(fillingSideOf(order), order.price, () => finish(stopType)));
    }
    let isAnyReached = pendingClose !== undefined;
    for (const stopType of bothStops) if (!isActive(stopType)) delete states[stopType].reachedSince;
    for (const stopType of stopTypes.filter(isActive))
      for (const level of levelsOf(stopType)) if (watchLevel(stopType, level)) isAnyReached = true;
    return isAnyReached;
  };

  return {
    watch,
    /** A reached stop waits for its limit price. */
    isClosing: () => pendingClose !== undefined,
    /** The order that closes the position at the limit price of a reached stop. */
    closingOrder: () => pendingClose?.order,
    /** Call this when the bot ends. */
    stopWatching: () => {
      watches.stopWatching();
      pendingClose = undefined;
      settings.tpsl_close_pending = false;
    },
    /**
     * Applies a changed stop to the settings. If the bot has started, call `watch` afterwards. Returns false if the entry is not
     * about a stop.
     */
    change: (entry: JsonObject) => {
      const stopType = stopTypeOf(entry.type);
      if (!stopType) return false;
      if (pendingClose?.stopType === stopType) pendingClose = undefined;
      states[stopType] = {};
      changeStopSettings(settings, stopType, entry);
      return true;
    },
  };
};
