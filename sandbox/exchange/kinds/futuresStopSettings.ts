// Reads and writes the settings of stops of simulated futures bots.

import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import { type Money, multiply, parseMoney } from '../money';
import type { stopTypeOf } from './stops';

export type StopType = NonNullable<ReturnType<typeof stopTypeOf>>;
export type Side = 'below' | 'above';

/** A level at which a stop is reached. `side`: the price or profit has to be above or below the level. */
export type StopLevel =
  | { by: 'price'; side: Side; price: Money; limitField: LimitField }
  | { by: 'profit'; side: Side; levelNow: () => Money }
  | { by: 'tradeCount'; count: number };
/** The setting with the limit price. Neutral grids have a second one, for their upper stop-loss. */
type LimitField = 'limit_price' | 'limit_high_price';

interface StopContext {
  pair: Pair;
  /** The investment that stops given as a ratio refer to. */
  invested: () => Money;
  /** The side on which a price was when the stop was set. */
  initialSideOf: (price: Money) => Side;
}

/** The whole bot is a hedge. Its two grids have a trend, but their stops are separate. */
const isHedge = ({ trend }: JsonObject) => trend === undefined;
const isNeutral = ({ trend }: JsonObject) => trend === 'no_trend';

/** The side of a price on which the stop is reached. */
const priceSideOf = (
  name: StopType,
  price: Money,
  settings: JsonObject,
  { pair, initialSideOf }: StopContext,
): Side => {
  if (isHedge(settings)) {
    // A hedge can lose in both directions, so the request has the direction in which the price reaches the stop.
    const direction = String(settings[`${name}_direction`]);
    if (direction === '1') return 'above';
    if (direction === '-1') return 'below';
    return initialSideOf(price);
  }
  if (isNeutral(settings)) return lowerSideOf(pair);
  const isShort = settings.trend === 'short';
  const isTakeProfit = name === 'profit_stop';
  return isTakeProfit === isShort ? 'below' : 'above';
};
// "Lower" and "upper" stops refer to displayed prices, which coin-margined pairs invert.
const lowerSideOf = ({ kind }: Pair): Side => (kind === 'coinMargined' ? 'above' : 'below');
const upperSideOf = ({ kind }: Pair): Side => (kind === 'coinMargined' ? 'below' : 'above');

/** All levels of a stop: reaching one of them is enough. Empty if the stop isn't set. */
export const stopLevelsOf = (name: StopType, settings: JsonObject, context: StopContext): StopLevel[] => {
  const value = parseMoney(settings[name]) ?? 0n;
  const type = String(settings[`${name}_type`] || 'price');
  if (!type.startsWith('price')) {
    if (!value) return [];
    const { invested } = context;
    // The value of a stop-loss is negative.
    const levelNow = () => (type === 'profit_ratio' ? multiply(invested(), value) : value);
    return [{ by: 'profit', side: name === 'profit_stop' ? 'above' : 'below', levelNow }];
  }
  if (isNeutral(settings) && name === 'profit_stop')
    return value ? [{ by: 'tradeCount', count: Number(settings[name]) }] : [];

  const levels: StopLevel[] = [];
  if (value) {
    const side = priceSideOf(name, value, settings, context);
    levels.push({ by: 'price', side, price: value, limitField: 'limit_price' });
  }
  // Neutral grids have an upper stop-loss besides the lower one.
  const upperPrice = parseMoney(settings[`${name}_high`]);
  if (upperPrice) {
    const side = upperSideOf(context.pair);
    levels.push({ by: 'price', side, price: upperPrice, limitField: 'limit_high_price' });
  }
  return levels;
};

/** Writes a change that the user has requested into the settings. */
export const changeStopSettings = (
  settings: JsonObject,
  stopType: StopType,
  { value, price = value, stop_high_price, stop_type, stop_delay, ...others }: JsonObject,
) => {
  settings[stopType] = price ?? '';
  // Missing fields keep their value, null removes it.
  if (stop_high_price !== undefined) settings[`${stopType}_high`] = stop_high_price ?? '';
  for (const field of ['limit_price', 'limit_high_price'])
    if (others[field] !== undefined) settings[`${stopType}_${field}`] = others[field] ?? '';
  // Not kept if it is missing: with a new price, the old direction could trigger the stop immediately.
  settings[`${stopType}_direction`] = others.direction;
  settings[`${stopType}_sell_model`] = others[`${stopType}_sell_model`] ?? settings[`${stopType}_sell_model`];
  if (stop_type !== undefined) settings[`${stopType}_type`] = stop_type;
  if (stop_delay !== undefined) settings[`${stopType}_delay`] = stop_delay;
};
