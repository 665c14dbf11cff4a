import { Refusal } from '../../account/Refusal';
import { type Item, isItem } from '../../market/wire';
import type { Desk } from '../bot';
import { absolute, readMoney, times } from '../money';

const second = 1000;

/** The entries of a change of prices: a list, a list with a name, or a single one. */
export const entriesOf = (body: Item): Item[] => {
  const { list = body } = body;
  return (Array.isArray(list) ? list : [list]).filter(isItem);
};

/** Acts once something is reached; with a delay, only if it still holds by then. Gives the way to call that off. */
export const whenReached = (
  desk: Desk,
  delay: unknown,
  isBeyond: () => boolean,
  begin: (reach: () => void) => () => void,
  act: () => void,
): (() => void) => {
  const wait = Number(delay || 0) * second;
  let stop: (() => void) | undefined;
  const follow = () => {
    stop = begin(() => {
      if (wait) stop = desk.at(desk.now() + wait, () => (isBeyond() ? act() : follow()));
      else act();
    });
  };
  follow();
  return () => stop?.();
};

const stops = {
  profit_stop: { side: 'above', model: 'close_sell_model_profit_stop' },
  loss_stop: { side: 'below', model: 'close_sell_model_loss_stop' },
} as const;
type Name = keyof typeof stops;

/** The stop that a change is about: "stopProfit" or "stopLoss". */
const nameOf = (type: unknown): Name | undefined => {
  const word = String(type).toLowerCase();
  if (!word.includes('stop')) return undefined;
  return word.includes('profit') ? 'profit_stop' : 'loss_stop';
};

/**
 * Ends a bot when it has earned or lost enough: at a price, or once its profit is so large, as its settings say. `watch`
 * begins anew with what the settings are by now.
 */
export const createStops = (desk: Desk, settings: Item) => {
  let watches: (() => void)[] = [];

  const watchOne = (name: Name): (() => void) => {
    const { side, model } = stops[name];
    const value = absolute(readMoney(settings[name]) ?? 0n);
    if (!value) return () => {};
    const type = String(settings[`${name}_type`] ?? 'price');
    const isPrice = type.startsWith('price');
    const invested = desk.invested();
    const gain = type === 'profit_ratio' ? times(invested, value) : value;
    const level = isPrice ? value : side === 'above' ? invested + gain : invested - gain;
    const isBeyond = () => {
      const now = isPrice ? desk.price() : desk.worth();
      return side === 'above' ? now >= level : now <= level;
    };
    return whenReached(
      desk,
      settings[`${name}_delay`],
      isBeyond,
      (reach) => (isPrice ? desk.atPrice(side, level, reach) : desk.whenWorth(side, level, reach)),
      () => desk.end(name, { close_sell_model: settings[model] ?? 'TO_QUOTE' }),
    );
  };

  const watch = () => {
    for (const stop of watches) stop();
    watches = [watchOne('profit_stop'), watchOne('loss_stop')];
  };
  return {
    watch,
    /** Takes a changed stop into the settings; false when the entry is about something else. */
    change: ({ type, stop_type, stop_delay, ...entry }: Item): boolean => {
      const name = nameOf(type);
      if (!name) return false;
      const price = entry.price ?? entry.value ?? '';
      if (price !== '' && !readMoney(price)) throw new Refusal(-3003, 'invalid stop price');
      settings[name] = price;
      if (stop_type !== undefined) settings[`${name}_type`] = stop_type;
      if (stop_delay !== undefined) settings[`${name}_delay`] = stop_delay;
      const model = entry[`${name}_sell_model`];
      if (model !== undefined) settings[stops[name].model] = model;
      return true;
    },
  };
};
