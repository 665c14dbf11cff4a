// Simulates the stops and start prices of bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { second } from '../../core/spans';
import { isJsonObject, type JsonObject } from '../../market/wire';
import type { TradingDesk } from '../bots/tradingDesk';
import { multiply, parseMoney } from '../money';

/** The app sends "stop-loss" or "stopLoss", depending on the page. */
const isStop = (type: unknown) => /^stop-?(profit|loss)$/i.test(String(type));
/** Entries for the price at which the bot starts. */
const isCondition = (type: unknown) => /^(condition|trigger-?price)$/i.test(String(type));

/** The stop that an entry changes; undefined for other entries. */
export const stopTypeOf = (type: unknown): 'profit_stop' | 'loss_stop' | undefined => {
  if (!isStop(type)) return undefined;
  return /profit/i.test(String(type)) ? 'profit_stop' : 'loss_stop';
};

/**
 * Parses and validates changes of a bot's stops and start price. The body is an array of entries, has them in `list`, or is itself
 * the only entry. Rejects all of them if one is invalid. The start price can't be changed after the start.
 */
export const parseStopEntries = (
  body: JsonObject,
  hasStarted: (entry: JsonObject) => boolean,
): JsonObject[] => {
  const { list = body } = body;
  const entries = (Array.isArray(list) ? list : [list]).filter(isJsonObject);
  for (const entry of entries) {
    // The price is in `value` or `price`, depending on the bot's type. `stop_high_price` is the upper stop-loss of neutral grids.
    const { type, price, value = price, stop_high_price } = entry;
    if (!isStop(type) && !isCondition(type))
      throw new RejectedRequestError(-1, `no price of a bot is a ${String(type)}`);
    if ([value, stop_high_price].some((priceText) => priceText && !parseMoney(priceText)))
      throw new RejectedRequestError(-3003, 'invalid price');
    if (isCondition(type) && hasStarted(entry)) throw new RejectedRequestError(-3004, 'the bot has begun');
  }
  return entries;
};

/** `reachedSince`: when the price reached a delayed stop. Keeps counting while the bot's other settings or its money change. */
export interface DelayedStop {
  reachedSince?: number;
}

interface WatchedCondition {
  isReached: () => boolean;
  /** Calls a function once the condition is reached. Returns the function to cancel this. */
  whenReached: (callback: () => void) => () => void;
  act: () => void;
  /** Seconds for which the condition must hold before `act` is called. Empty for none. */
  delay: unknown;
  delayedStop: DelayedStop;
}

/** Calls `act` when a condition is reached; with a delay, only if it holds for that long. Returns the function to cancel this. */
export const watchCondition = (
  desk: TradingDesk,
  { isReached, whenReached, act, delay, delayedStop }: WatchedCondition,
): (() => void) => {
  const delayDuration = Number(delay || 0) * second;
  if (!delayDuration) return whenReached(act);

  let cancel: (() => void) | undefined;
  const waitForCondition = () => {
    cancel = whenReached(() => {
      delayedStop.reachedSince = desk.now();
      checkEverySecond();
    });
  };
  const checkEverySecond = () => {
    cancel = desk.at(desk.now() + second, () => {
      if (!isReached()) return waitForCondition();
      const endOfDelay = (delayedStop.reachedSince ?? 0) + delayDuration;
      if (desk.now() >= endOfDelay) return act();
      checkEverySecond();
    });
  };
  // The delay had already begun in an earlier watch, so it continues.
  const isDelayRunning = delayedStop.reachedSince !== undefined && isReached();
  if (isDelayRunning) checkEverySecond();
  else waitForCondition();
  return () => cancel?.();
};

/** `side`: where the stop of a long position is. `model`: setting that decides whether the bot's coins are sold at the stop. */
const stopFields = {
  profit_stop: { side: 'above', model: 'close_sell_model_profit_stop' },
  loss_stop: { side: 'below', model: 'close_sell_model_loss_stop' },
} as const;
type StopType = keyof typeof stopFields;

/**
 * Stop-loss and take-profit of a bot, by price or profit. Call `watch` when the bot opens its position, and again after each change
 * of the settings.
 */
export const createStops = (desk: TradingDesk, settings: JsonObject) => {
  let watches: (() => void)[] = [];
  const delayedStops: Record<StopType, DelayedStop> = { profit_stop: {}, loss_stop: {} };

  /** Returns whether the stop is reached already. */
  const watchStop = (name: StopType): boolean => {
    const { side, model } = stopFields[name];
    // A short position has its take-profit below the price and its stop-loss above.
    const opposite = side === 'above' ? 'below' : 'above';
    const priceSide = settings.trend === 'short' ? opposite : side;
    const value = parseMoney(settings[name]) ?? 0n;
    if (!value) return false;
    // The value is a price, a ratio of the investment ("profit_ratio"), or a profit in the quote coin.
    const type = String(settings[`${name}_type`] ?? 'price');
    const isPrice = type.startsWith('price');
    /** The price, or the bot's total value, at which the stop is reached. */
    const levelNow = () => {
      if (isPrice) return value;
      // Negative for a stop-loss.
      const profit = type === 'profit_ratio' ? multiply(desk.invested(), value) : value;
      // Profit that was paid out counts, too, but is no longer part of the total value.
      return desk.invested() + profit - desk.paidOutProfit();
    };
    const watchedSide = isPrice ? priceSide : side;
    const isReached = () => {
      const current = isPrice ? desk.price() : desk.totalValue();
      return watchedSide === 'above' ? current >= levelNow() : current <= levelNow();
    };
    const delay = settings[`${name}_delay`];
    watches.push(
      watchCondition(desk, {
        isReached,
        whenReached: (callback) =>
          isPrice
            ? desk.atPrice(watchedSide, value, callback)
            : desk.whenTotalValue(watchedSide, levelNow, callback),
        act: () => desk.end(name, { close_sell_model: settings[model] ?? 'TO_QUOTE' }),
        delay,
        delayedStop: delayedStops[name],
      }),
    );
    return !Number(delay || 0) && isReached();
  };

  /** Returns true if a stop is reached already, so that the caller opens nothing before the bot ends. */
  const watch = (): boolean => {
    for (const stop of watches) stop();
    watches = [];
    return [watchStop('profit_stop'), watchStop('loss_stop')].includes(true);
  };
  return {
    watch,
    /** Applies a changed stop to the settings. Returns false if the entry is not about a stop. */
    change: ({ type, stop_type, stop_delay, ...entry }: JsonObject): boolean => {
      const name = stopTypeOf(type);
      if (!name) return false;
      delayedStops[name] = {};
      // Missing fields keep their value, null removes it.
      const level = entry.price === undefined ? entry.value : entry.price;
      if (level !== undefined) settings[name] = level ?? '';
      if (stop_type !== undefined) settings[`${name}_type`] = stop_type;
      if (stop_delay !== undefined) settings[`${name}_delay`] = stop_delay;
      const model = entry[`${name}_sell_model`];
      if (model !== undefined) settings[stopFields[name].model] = model;
      return true;
    },
  };
};
