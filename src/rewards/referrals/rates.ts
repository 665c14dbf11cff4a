import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Product, products } from './products';
import type { LevelInfo, Parts } from './rebates';

/** The fraction of their friends' fees that comes to a user; not a number where nobody tells it. */
export const rateOf = (levelInfo: LevelInfo, { level }: Pick<Product, 'level'>): Numeric =>
  orNaN(levelInfo[level]?.current_level_data.level_ration);

/** What both have traded in a month. Where futures bots aren't told by themselves, they count with the other futures. */
export const tradedWith = (levelInfo: LevelInfo, levels: readonly Product['level'][]): string =>
  levels
    .reduce(
      (sum, level) => sum.plus(levelInfo[level]?.current_level_data.trade_total ?? 0),
      new SafeDecimal(0),
    )
    .toFixed();

/** A fraction in percent, cut to a whole number. */
const percentOf = (ratio: SafeDecimal): number => Math.max(0, ratio.times(100).trunc().toNumber());

/**
 * Who gets what of each fee: the user `my` percent, whoever comes with the code the fraction `other`, which is nothing unless the
 * code names it. A rate that isn't known can't be shared.
 */
export const splitRates = (levelInfo: LevelInfo, parts: Parts = {}) =>
  products.flatMap((product) => {
    const rate = new SafeDecimal(rateOf(levelInfo, product));
    const other = parts[product.part] ?? 0;
    return rate.isNaN() ? [] : { ...product, rate: percentOf(rate), my: percentOf(rate.minus(other)), other };
  });

export type RateSplit = ReturnType<typeof splitRates>[number];
