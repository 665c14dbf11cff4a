import { Refusal } from '../../account/Refusal';
import { second } from '../../core/spans';
import { type Item, isItem } from '../../market/wire';
import type { Desk } from '../bots/bot';
import { readMoney, times } from '../money';

/** "stop-loss", or "stopLoss", as two of the app's pages name it. */
const isStop = (type: unknown) => /^stop-?(profit|loss)$/i.test(String(type));
const isCondition = (type: unknown) => /^(condition|trigger-?price)$/i.test(String(type));

/** The stop that an entry is about. */
export const stopOf = (type: unknown): 'profit_stop' | 'loss_stop' | undefined => {
  if (!isStop(type)) return undefined;
  return /profit/i.test(String(type)) ? 'profit_stop' : 'loss_stop';
};

/**
 * The entries of a change of prices: a list, a list with a name, or a single one. Where one of them can't be, none is.
 * Only a bot that has not begun has a price at which it does.
 */
export const entriesOf = (body: Item, hasBegun: (entry: Item) => boolean): Item[] => {
  const { list = body } = body;
  const entries = (Array.isArray(list) ? list : [list]).filter(isItem);
  for (const entry of entries) {
    const { type, price, value = price, stop_high_price } = entry;
    if (!isStop(type) && !isCondition(type)) throw new Refusal(-1, `no price of a bot is a ${String(type)}`);
    if ([value, stop_high_price].some((given) => given && !readMoney(given)))
      throw new Refusal(-3003, 'invalid price');
    if (isCondition(type) && hasBegun(entry)) throw new Refusal(-3004, 'the bot has begun');
  }
  return entries;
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

/**
 * Ends a bot when it has earned or lost enough: at a price, or once its profit is so large, as its settings say. `watch`
 * begins anew with what the settings are by now.
 */
export const createStops = (desk: Desk, settings: Item) => {
  let watches: (() => void)[] = [];

  const watchOne = (name: Name): (() => void) => {
    const { side, model } = stops[name];
    // Whoever bets on a falling price gains below and loses above.
    const opposite = side === 'above' ? 'below' : 'above';
    const priceSide = settings.trend === 'short' ? opposite : side;
    const value = readMoney(settings[name]) ?? 0n;
    if (!value) return () => {};
    const type = String(settings[`${name}_type`] ?? 'price');
    const isPrice = type.startsWith('price');
    const invested = desk.invested();
    // A loss has its sign.
    const level = isPrice ? value : invested + (type === 'profit_ratio' ? times(invested, value) : value);
    const isBeyond = () => {
      const now = isPrice ? desk.price() : desk.worth();
      return (isPrice ? priceSide : side) === 'above' ? now >= level : now <= level;
    };
    return whenReached(
      desk,
      settings[`${name}_delay`],
      isBeyond,
      (reach) => (isPrice ? desk.atPrice(priceSide, level, reach) : desk.whenWorth(side, level, reach)),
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
      const name = stopOf(type);
      if (!name) return false;
      // What isn't named stays as it was.
      const level = entry.price === undefined ? entry.value : entry.price;
      if (level !== undefined) settings[name] = level ?? '';
      if (stop_type !== undefined) settings[`${name}_type`] = stop_type;
      if (stop_delay !== undefined) settings[`${name}_delay`] = stop_delay;
      const model = entry[`${name}_sell_model`];
      if (model !== undefined) settings[stops[name].model] = model;
      return true;
    },
  };
};
