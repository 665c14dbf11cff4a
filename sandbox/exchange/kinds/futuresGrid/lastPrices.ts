import type { Pair } from '../../../market/pairs';
import { futuresFee, gainAt } from '../../futures/position';
import { maintenanceOf } from '../../futures/tiers';
import { absolute, cut, type Money, over, sumOf, times } from '../../money';

/** What a grid holds, and the lines at which it trades next, the nearest first. */
export interface Walker {
  size: Money;
  entry: Money;
  /** How much is traded at each line. */
  amount: Money;
  below: readonly Money[];
  above: readonly Money[];
}

/** Buys or sells at a line; answers what that brings or costs at once. */
const cross = (walker: Walker, line: Money, isDown: boolean): Money => {
  const { size, entry, amount } = walker;
  const traded = isDown ? amount : -amount;
  const next = size + traded;
  const fee = times(times(line, amount), futuresFee.maker);
  walker.size = next;
  if (size === 0n || size > 0n === isDown) {
    walker.entry = next ? over(times(entry, size) + times(line, traded), next) : 0n;
    return -fee;
  }
  const isTurned = next !== 0n && next > 0n !== size > 0n;
  if (isTurned) walker.entry = line;
  return times(line - entry, isTurned ? size : -traded) - fee;
};

const steps = 60;

/**
 * Where the exchange would take over what stands on some money, if the price only fell, or only rose: on the way the grids
 * go on trading. 0 where that can't happen.
 */
const lastPriceOn = (
  way: 'below' | 'above',
  { pair, price, money, grids }: { pair: Pair; price: Money; money: Money; grids: readonly Walker[] },
): Money => {
  const isDown = way === 'below';
  const walkers = grids.map((grid) => ({ ...grid }));
  let [near, left] = [price, money];
  const isLost = (at: Money) => {
    const gains = sumOf(walkers, (held) => gainAt(held, at));
    const needs = sumOf(walkers, ({ size }) => maintenanceOf(pair, times(at, absolute(size))));
    return left + gains - needs <= 0n;
  };
  const between = (safe: Money, lost: Money) => {
    let [good, bad] = [safe, lost];
    for (let i = 0; i < steps; i += 1) {
      const middle = (good + bad) / 2n;
      if (isLost(middle)) bad = middle;
      else good = middle;
    }
    return cut(bad, pair.decimals);
  };
  const lines = walkers
    .flatMap((walker) => walker[way].map((line) => ({ walker, line })))
    .toSorted((a, b) => Number(isDown ? b.line - a.line : a.line - b.line));
  for (const { walker, line } of lines) {
    if (isLost(line)) return between(near, line);
    left += cross(walker, line, isDown);
    near = line;
  }
  const far = isDown ? 0n : near * 1000n;
  return isLost(far) ? between(near, far) : 0n;
};

export const lastPricesOf = (about: Parameters<typeof lastPriceOn>[1]) =>
  about.grids.some(({ amount, size }) => amount || size)
    ? { down: lastPriceOn('below', about), up: lastPriceOn('above', about) }
    : { down: 0n, up: 0n };
