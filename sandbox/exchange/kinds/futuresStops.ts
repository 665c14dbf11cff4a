import { Refusal } from '../../account/Refusal';
import type { Item } from '../../market/wire';
import type { Desk } from '../bot';
import { absolute, type Money, readMoney, times } from '../money';
import { type Book, gainsOf } from './futuresBook';
import { whenReached } from './stops';

type Name = 'profit_stop' | 'loss_stop';
type Side = 'below' | 'above';

/**
 * Ends a bot with leverage when it has earned or lost enough: at a price, or by what it has gained. For a falling price
 * the two lie the other way round; a grid without a direction has a stop on each side.
 */
export const createFuturesStops = (
  desk: Desk,
  books: readonly Book[],
  settings: Item,
  finish: (reason: Name) => void = (reason) => desk.end(reason),
) => {
  const gains = gainsOf(desk, books);
  let watches: (() => void)[] = [];
  const rest = () => {
    for (const stop of watches) stop();
    watches = [];
  };

  const after = (name: Name, isBeyond: () => boolean, begin: (reach: () => void) => () => void) =>
    watches.push(whenReached(desk, settings[`${name}_delay`], isBeyond, begin, () => finish(name)));
  const atPrice = (name: Name, side: Side, level: Money) => {
    const isBeyond = () => (side === 'above' ? desk.price() >= level : desk.price() <= level);
    after(name, isBeyond, (reach) => desk.atPrice(side, level, reach));
  };
  const atGain = (name: Name, level: Money) => {
    const side = name === 'profit_stop' ? 'above' : 'below';
    const isBeyond = () => (side === 'above' ? gains.total() >= level : gains.total() <= level);
    after(name, isBeyond, (reach) => gains.when(side, level, reach));
  };

  const watchOne = (name: Name) => {
    const value = absolute(readMoney(settings[name]) ?? 0n);
    const high = readMoney(settings[`${name}_high`]) ?? 0n;
    const type = String(settings[`${name}_type`] || 'price');
    if (!type.startsWith('price')) {
      const gain = type === 'profit_ratio' ? times(desk.invested(), value) : value;
      if (value) atGain(name, name === 'profit_stop' ? gain : -gain);
      return;
    }
    const isFalling = settings.trend === 'short';
    const usual = (name === 'profit_stop') === isFalling ? 'below' : 'above';
    const nearest = value > desk.price() ? 'above' : 'below';
    if (value) atPrice(name, settings.trend === 'no_trend' ? nearest : usual, value);
    if (high) atPrice(name, 'above', high);
  };

  return {
    /** Begins anew with what the settings are by now. */
    watch: () => {
      rest();
      watchOne('profit_stop');
      watchOne('loss_stop');
    },
    rest,
    /** Takes a changed stop into the settings; false when the entry is about something else. */
    change: ({ type, value, price = value, stop_high_price, stop_type, stop_delay }: Item): boolean => {
      // "stopProfit", or "stop-profit", as two of the app's pages name it.
      const [, what] = /^stop-?(profit|loss)$/i.exec(String(type)) ?? [];
      if (!what) return false;
      const name = what.toLowerCase() === 'profit' ? 'profit_stop' : 'loss_stop';
      if (price && !readMoney(price)) throw new Refusal(-3003, 'invalid stop price');
      settings[name] = price ?? '';
      settings[`${name}_high`] = stop_high_price ?? '';
      if (stop_type !== undefined) settings[`${name}_type`] = stop_type;
      if (stop_delay !== undefined) settings[`${name}_delay`] = stop_delay;
      return true;
    },
  };
};
