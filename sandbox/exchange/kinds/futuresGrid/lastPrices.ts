import type { Pair } from '../../../market/pairs';
import { futuresFee, gainAt } from '../../futures/position';
import { maintenanceOf } from '../../futures/tiers';
import { absolute, cut, type Money, over, sumOf, times } from '../../money';

/** Position of a grid with its next orders, to simulate price changes. */
export interface Walker {
  size: Money;
  entry: Money;
  /** Quantity of each order. */
  amount: Money;
  below: readonly Money[];
  above: readonly Money[];
}

/** Fills the order at a grid line. Returns the realized profit after its fee. */
const fillOrder = (walker: Walker, line: Money, isDown: boolean): Money => {
  const { size, entry, amount } = walker;
  const traded = isDown ? amount : -amount;
  const next = size + traded;
  const fee = times(times(line, amount), futuresFee.maker);
  walker.size = next;
  if (size === 0n || size > 0n === isDown) {
    walker.entry = next ? over(times(entry, size) + times(line, traded), next) : 0n;
    return -fee;
  }
  const isReversed = next !== 0n && next > 0n !== size > 0n;
  if (isReversed) walker.entry = line;
  return times(line - entry, isReversed ? size : -traded) - fee;
};

const bisections = 60;

/**
 * Liquidation price of positions with a common margin if the price only falls, or only rises, including the grid orders that are
 * filled on the way. 0 if there is none.
 */
const lastPriceOn = (
  side: 'below' | 'above',
  { pair, price, money, grids }: { pair: Pair; price: Money; money: Money; grids: readonly Walker[] },
): Money => {
  const isDown = side === 'below';
  const walkers = grids.map((grid) => ({ ...grid }));
  let [lastLine, left] = [price, money];
  const isLost = (at: Money) => {
    const gains = sumOf(walkers, (held) => gainAt(held, at));
    const needs = sumOf(walkers, ({ size }) => maintenanceOf(pair, times(at, absolute(size))));
    return left + gains - needs <= 0n;
  };
  const findLiquidation = (safe: Money, lost: Money) => {
    let [safePrice, lostPrice] = [safe, lost];
    for (let i = 0; i < bisections; i += 1) {
      const middle = (safePrice + lostPrice) / 2n;
      if (isLost(middle)) lostPrice = middle;
      else safePrice = middle;
    }
    return cut(lostPrice, pair.decimals);
  };
  const lines = walkers
    .flatMap((walker) => walker[side].map((line) => ({ walker, line })))
    .toSorted((a, b) => Number(isDown ? b.line - a.line : a.line - b.line));
  for (const { walker, line } of lines) {
    if (isLost(line)) return findLiquidation(lastLine, line);
    left += fillOrder(walker, line, isDown);
    lastLine = line;
  }
  const far = isDown ? 0n : lastLine * 1000n;
  return isLost(far) ? findLiquidation(lastLine, far) : 0n;
};

export const lastPricesOf = (details: Parameters<typeof lastPriceOn>[1]) =>
  details.grids.some(({ amount, size }) => amount || size)
    ? { down: lastPriceOn('below', details), up: lastPriceOn('above', details) }
    : { down: 0n, up: 0n };
