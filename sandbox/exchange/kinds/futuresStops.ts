import type { Item } from '../../market/wire';
import type { Desk } from '../bots/bot';
import { type Money, readMoney, times } from '../money';
import { type Book, gainsOf } from './futuresBook';
import { stopOf, whenReached } from './stops';

type Name = NonNullable<ReturnType<typeof stopOf>>;
type Side = 'below' | 'above';
export const bothStops: readonly Name[] = ['profit_stop', 'loss_stop'];

interface Stopped {
  /** The money of which a stop given as a ratio is a share. */
  invested: () => Money;
  finish?: (reason: Name) => void;
}

/**
 * Ends a bot with leverage when it has earned or lost enough: at a price, or by what it has gained. For a falling price
 * the two lie the other way round; a grid without a direction has a stop on each side. A hedge says from where the price
 * gets there.
 */
export const createFuturesStops = (
  desk: Desk,
  books: readonly Book[],
  settings: Item,
  {
    invested,
    finish = (reason) => desk.end(reason, { close_sell_model: settings[`${reason}_sell_model`] }),
  }: Stopped,
) => {
  const gains = gainsOf(desk, books);
  let watches: (() => void)[] = [];
  const rest = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  const after = (
    name: Name,
    isBeyond: () => boolean,
    begin: (reach: () => void) => () => void,
    act = () => finish(name),
  ) => watches.push(whenReached(desk, settings[`${name}_delay`], isBeyond, begin, act));
  /** At its limit, where it names one: that can be reached later than the stop, or never. */
  const finishAt = (name: Name, limit: Money | undefined) => () => {
    const isSelling = books.reduce((sum, book) => sum + book.size(), 0n) > 0n;
    if (!limit || (isSelling ? desk.price() >= limit : desk.price() <= limit)) return finish(name);
    rest();
    settings.tpsl_close_pending = true;
    watches.push(desk.atPrice(isSelling ? 'above' : 'below', limit, () => finish(name)));
    desk.changed();
  };
  const atPrice = (name: Name, side: Side, level: Money, limit: unknown) => {
    const isBeyond = () => (side === 'above' ? desk.price() >= level : desk.price() <= level);
    const isLimited = settings[`${name}_type`] === 'price_limit';
    const act = finishAt(name, isLimited ? readMoney(limit) : undefined);
    after(name, isBeyond, (reach) => desk.atPrice(side, level, reach), act);
  };
  const atGain = (name: Name, level: Money) => {
    const side = name === 'profit_stop' ? 'above' : 'below';
    const isBeyond = () => (side === 'above' ? gains.total() >= level : gains.total() <= level);
    after(name, isBeyond, (reach) => gains.when(side, level, reach));
  };

  /** A grid without a direction has earned enough after so many trades. */
  const afterTrades = (count: number) =>
    watches.push(
      desk.whileHolding(() =>
        desk.trades.filter(({ tag }) => !tag).length >= count
          ? desk.at(desk.now(), () => finish('profit_stop'))
          : undefined,
      ),
    );

  const nearest = (level: Money): Side => (level > desk.price() ? 'above' : 'below');
  const watchOne = (name: Name) => {
    const value = readMoney(settings[name]) ?? 0n;
    const high = readMoney(settings[`${name}_high`]) ?? 0n;
    const type = String(settings[`${name}_type`] || 'price');
    if (!type.startsWith('price')) {
      // A loss has its sign: without it, the bot would end as soon as it has not earned so much.
      if (value) atGain(name, type === 'profit_ratio' ? times(invested(), value) : value);
      return;
    }
    const isNeutral = settings.trend === 'no_trend';
    if (isNeutral && name === 'profit_stop') return value && afterTrades(Number(settings[name]));
    const isFalling = settings.trend === 'short';
    const usual = (name === 'profit_stop') === isFalling ? 'below' : 'above';
    const told = { '1': 'above', '-1': 'below' } as const;
    const isEitherWay = settings.trend === undefined;
    const direction = isEitherWay && String(settings[`${name}_direction`]);
    const untold = isNeutral || isEitherWay ? nearest(value) : usual;
    const side = direction === '1' || direction === '-1' ? told[direction] : untold;
    if (value) atPrice(name, side, value, settings[`${name}_limit_price`]);
    if (high) atPrice(name, nearest(high), high, settings[`${name}_limit_high_price`]);
  };

  return {
    /** Watches the stops of the settings as they are now, in place of earlier ones. */
    watch: (names: readonly Name[] = bothStops) => {
      rest();
      settings.tpsl_close_pending = false;
      for (const name of names) watchOne(name);
    },
    rest,
    /** Takes a changed stop into the settings; false when the entry is about something else. */
    change: ({ type, value, price = value, stop_high_price, stop_type, stop_delay, ...limits }: Item) => {
      const name = stopOf(type);
      if (!name) return false;
      settings[name] = price ?? '';
      // What isn't named stays as it was; null takes it off.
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
