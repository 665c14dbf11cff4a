import type { Item } from '../../market/wire';
import type { TradingDesk } from '../bots/bot';
import { type Money, multiply, parseMoney } from '../money';
import { type PositionBook, totalGainsOf } from './positionBook';
import { stopTypeOf, watchCondition } from './stops';

type Name = NonNullable<ReturnType<typeof stopTypeOf>>;
type Side = 'below' | 'above';
export const bothStops: readonly Name[] = ['profit_stop', 'loss_stop'];

interface Stopped {
  /** The investment that stops given as a ratio refer to. */
  invested: () => Money;
  finish?: (reason: Name) => void;
}

/**
 * Stop-loss and take-profit of a futures bot, by price or by profit. For shorts, the price levels are on opposite sides. Neutral
 * grids have a price stop on each side. Hedge grids specify the direction from which the price reaches the level.
 */
export const createFuturesStops = (
  desk: TradingDesk,
  books: readonly PositionBook[],
  settings: Item,
  {
    invested,
    finish = (reason) => desk.end(reason, { close_sell_model: settings[`${reason}_sell_model`] }),
  }: Stopped,
) => {
  const gains = totalGainsOf(desk, books);
  let watches: (() => void)[] = [];
  const stopWatching = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  const addWatch = (
    name: Name,
    isBeyond: () => boolean,
    begin: (reach: () => void) => () => void,
    act = () => finish(name),
  ) => watches.push(watchCondition(desk, settings[`${name}_delay`], isBeyond, begin, act));
  /** Closes at the stop's limit price, if it has one. That can happen later than the stop, or never. */
  const finishAt = (name: Name, limit: Money | undefined) => () => {
    const isSelling = books.reduce((sum, book) => sum + book.size(), 0n) > 0n;
    if (!limit || (isSelling ? desk.price() >= limit : desk.price() <= limit)) return finish(name);
    stopWatching();
    settings.tpsl_close_pending = true;
    watches.push(desk.atPrice(isSelling ? 'above' : 'below', limit, () => finish(name)));
    desk.changed();
  };
  const atPrice = (name: Name, side: Side, level: Money, limit: unknown) => {
    const isBeyond = () => (side === 'above' ? desk.price() >= level : desk.price() <= level);
    const isLimited = settings[`${name}_type`] === 'price_limit';
    const act = finishAt(name, isLimited ? parseMoney(limit) : undefined);
    addWatch(name, isBeyond, (reach) => desk.atPrice(side, level, reach), act);
  };
  const atGain = (name: Name, level: Money) => {
    const side = name === 'profit_stop' ? 'above' : 'below';
    const isBeyond = () => (side === 'above' ? gains.total() >= level : gains.total() <= level);
    addWatch(name, isBeyond, (reach) => gains.when(side, level, reach));
  };

  /** The take-profit of a neutral grid is a number of trades. */
  const afterTrades = (count: number) =>
    watches.push(
      desk.watchHoldings(() =>
        desk.trades.filter(({ tag }) => !tag).length >= count
          ? desk.at(desk.now(), () => finish('profit_stop'))
          : undefined,
      ),
    );

  const nearest = (level: Money): Side => (level > desk.price() ? 'above' : 'below');
  const watchOne = (name: Name) => {
    const value = parseMoney(settings[name]) ?? 0n;
    const high = parseMoney(settings[`${name}_high`]) ?? 0n;
    const type = String(settings[`${name}_type`] || 'price');
    if (!type.startsWith('price')) {
      // Losses are negative. A positive loss stop would end the bot immediately.
      if (value) atGain(name, type === 'profit_ratio' ? multiply(invested(), value) : value);
      return;
    }
    const isNeutral = settings.trend === 'no_trend';
    if (isNeutral && name === 'profit_stop') return value && afterTrades(Number(settings[name]));
    const isFalling = settings.trend === 'short';
    const defaultSide = (name === 'profit_stop') === isFalling ? 'below' : 'above';
    const sideByDirection = { '1': 'above', '-1': 'below' } as const;
    const isEitherWay = settings.trend === undefined;
    const direction = isEitherWay && String(settings[`${name}_direction`]);
    const unspecifiedSide = isNeutral || isEitherWay ? nearest(value) : defaultSide;
    const side = direction === '1' || direction === '-1' ? sideByDirection[direction] : unspecifiedSide;
    if (value) atPrice(name, side, value, settings[`${name}_limit_price`]);
    if (high) atPrice(name, nearest(high), high, settings[`${name}_limit_high_price`]);
  };

  return {
    /** Watches the stops with the current settings, and cancels earlier watches. */
    watch: (names: readonly Name[] = bothStops) => {
      stopWatching();
      settings.tpsl_close_pending = false;
      for (const name of names) watchOne(name);
    },
    stopWatching,
    /** Applies a changed stop to the settings. Returns false if the entry is not about a stop. */
    change: ({ type, value, price = value, stop_high_price, stop_type, stop_delay, ...limits }: Item) => {
      const name = stopTypeOf(type);
      if (!name) return false;
      settings[name] = price ?? '';
      // Missing fields keep their value, null removes it.
      if (stop_high_price !== undefined) settings[`${name}_high`] = stop_high_price ?? '';
      for (const limit of ['limit_price', 'limit_high_price'])
        if (limits[limit] !== undefined) settings[`${name}_${limit}`] = limits[limit] ?? '';
      settings[`${name}_direction`] = limits.direction;
      settings[`${name}_sell_model`] = limits[`${name}_sell_model`] ?? settings[`${name}_sell_model`];
      if (stop_type !== undefined) settings[`${name}_type`] = stop_type;
      if (stop_delay !== undefined) settings[`${name}_delay`] = stop_delay;
      return true;
    },
  };
};
