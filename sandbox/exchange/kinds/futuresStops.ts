import type { JsonObject } from '../../market/wire';
import type { TradingDesk } from '../bots/bot';
import { type Money, multiply, parseMoney } from '../money';
import { type PositionBook, totalResultOf } from './positionBook';
import { stopTypeOf, watchCondition } from './stops';

type StopType = NonNullable<ReturnType<typeof stopTypeOf>>;
type Side = 'below' | 'above';
export const bothStops: readonly StopType[] = ['profit_stop', 'loss_stop'];

interface StopOptions {
  /** The investment that stops given as a ratio refer to. */
  invested: () => Money;
  /** Called when a stop is reached. Ends the bot by default. */
  finish?: (reason: StopType) => void;
}

/**
 * Stop-loss and take-profit of a futures bot, by price or by profit. For shorts, the price levels are on opposite sides. Neutral
 * grids have a price stop on each side. Hedge grids specify the direction from which the price reaches the level. `books`: the
 * bot's positions. `settings`: its record, with the field names of the server.
 */
export const createFuturesStops = (
  desk: TradingDesk,
  books: readonly PositionBook[],
  settings: JsonObject,
  {
    invested,
    finish = (reason) => desk.end(reason, { close_sell_model: settings[`${reason}_sell_model`] }),
  }: StopOptions,
) => {
  const totalProfit = totalResultOf(desk, books);
  let watches: (() => void)[] = [];
  const stopWatching = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  /**
   * `begin` starts a watch that calls `reach` at the stop, and returns the function to cancel it. If the stop has a delay,
   * `isBeyond` decides whether it still applies afterwards.
   */
  const addWatch = (
    name: StopType,
    isBeyond: () => boolean,
    begin: (reach: () => void) => () => void,
    act = () => finish(name),
  ) => watches.push(watchCondition(desk, settings[`${name}_delay`], isBeyond, begin, act));
  /** Closes at the stop's limit price, if it has one. That can happen later than the stop, or never. */
  const finishAtLimit = (name: StopType, limitPrice: Money | undefined) => () => {
    const isSelling = books.reduce((sum, book) => sum + book.size(), 0n) > 0n;
    if (!limitPrice || (isSelling ? desk.price() >= limitPrice : desk.price() <= limitPrice))
      return finish(name);
    stopWatching();
    settings.tpsl_close_pending = true;
    watches.push(desk.atPrice(isSelling ? 'above' : 'below', limitPrice, () => finish(name)));
    desk.changed();
  };
  const watchPrice = (name: StopType, side: Side, level: Money, limitPrice: unknown) => {
    const isBeyond = () => (side === 'above' ? desk.price() >= level : desk.price() <= level);
    const isLimited = settings[`${name}_type`] === 'price_limit';
    const act = finishAtLimit(name, isLimited ? parseMoney(limitPrice) : undefined);
    addWatch(name, isBeyond, (reach) => desk.atPrice(side, level, reach), act);
  };
  const watchProfit = (name: StopType, levelNow: () => Money) => {
    const side = name === 'profit_stop' ? 'above' : 'below';
    const isBeyond = () =>
      side === 'above' ? totalProfit.total() >= levelNow() : totalProfit.total() <= levelNow();
    addWatch(name, isBeyond, (reach) => totalProfit.when(side, levelNow, reach));
  };

  /** The take-profit of a neutral grid is a number of trades. */
  const watchTradeCount = (count: number) =>
    watches.push(
      desk.watchHoldings(() =>
        // Trades of the grid itself have no tag.
        desk.trades.filter(({ tag }) => !tag).length >= count
          ? // Ends the bot through an event, as `watchHoldings` expects a function that cancels it.
            desk.at(desk.now(), () => finish('profit_stop'))
          : undefined,
      ),
    );

  const sideOf = (level: Money): Side => (level > desk.price() ? 'above' : 'below');
  const watchStop = (name: StopType) => {
    const value = parseMoney(settings[name]) ?? 0n;
    // Neutral grids have an upper stop-loss besides the lower one.
    const highPrice = parseMoney(settings[`${name}_high`]) ?? 0n;
    const type = String(settings[`${name}_type`] || 'price');
    // Types that don't start with "price" refer to the profit: as a ratio of the investment, or as an amount.
    if (!type.startsWith('price')) {
      // The value of a loss stop is negative: with a positive one, the bot would end immediately.
      if (value) watchProfit(name, () => (type === 'profit_ratio' ? multiply(invested(), value) : value));
      return;
    }
    const isNeutral = settings.trend === 'no_trend';
    if (isNeutral && name === 'profit_stop') return value && watchTradeCount(Number(settings[name]));
    const isShort = settings.trend === 'short';
    const defaultSide = (name === 'profit_stop') === isShort ? 'below' : 'above';
    const sideByDirection = { '1': 'above', '-1': 'below' } as const;
    // The two grids of a hedge have trends, but the stops of the whole hedge have none.
    const isHedge = settings.trend === undefined;
    const direction = isHedge && String(settings[`${name}_direction`]);
    const unspecifiedSide = isNeutral || isHedge ? sideOf(value) : defaultSide;
    const side = direction === '1' || direction === '-1' ? sideByDirection[direction] : unspecifiedSide;
    if (value) watchPrice(name, side, value, settings[`${name}_limit_price`]);
    if (highPrice) watchPrice(name, sideOf(highPrice), highPrice, settings[`${name}_limit_high_price`]);
  };

  return {
    /** Watches the given stops with the current settings, and cancels all earlier watches. */
    watch: (stopTypes: readonly StopType[] = bothStops) => {
      stopWatching();
      settings.tpsl_close_pending = false;
      for (const name of stopTypes) watchStop(name);
    },
    stopWatching,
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
