import type { Pair } from '../../../market/pairs';
import { futuresFee, gainAt } from '../../futures/position';
import { maintenanceOf } from '../../futures/tiers';
import { absolute, divide, type Money, multiply, roundDown, sumOf } from '../../money';

/** Position of a grid with its next orders, to simulate price changes. */
export interface SimulatedGrid {
  size: Money;
  entry: Money;
  /** Quantity of each order. */
  amount: Money;
  below: readonly Money[];
  above: readonly Money[];
}

/** Fills the order at a grid line. Returns the realized profit after its fee. */
const fillOrder = (simulatedGrid: SimulatedGrid, line: Money, isDown: boolean): Money => {
  const { size, entry, amount } = simulatedGrid;
  const traded = isDown ? amount : -amount;
  const next = size + traded;
  const fee = multiply(multiply(line, amount), futuresFee.maker);
  simulatedGrid.size = next;
  if (size === 0n || size > 0n === isDown) {
    simulatedGrid.entry = next ? divide(multiply(entry, size) + multiply(line, traded), next) : 0n;
    return -fee;
  }
  const isReversed = next !== 0n && next > 0n !== size > 0n;
  if (isReversed) simulatedGrid.entry = line;
  return multiply(line - entry, isReversed ? size : -traded) - fee;
};

const bisections = 60;

/**
 * Liquidation price of positions with a common margin if the price only falls, or only rises, including the grid orders that are
 * filled on the way. 0 if there is none.
 */
const lastPriceOn = (
  side: 'below' | 'above',
  { pair, price, money, grids }: { pair: Pair; price: Money; money: Money; grids: readonly SimulatedGrid[] },
): Money => {
  const isDown = side === 'below';
  const simulatedGrids = grids.map((grid) => ({ ...grid }));
  let [lastLine, left] = [price, money];
  const isLost = (at: Money) => {
    const gains = sumOf(simulatedGrids, (held) => gainAt(held, at));
    const needs = sumOf(simulatedGrids, ({ size }) => maintenanceOf(pair, multiply(at, absolute(size))));
    return left + gains - needs <= 0n;
  };
  const findLiquidation = (safe: Money, lost: Money) => {
    let [safePrice, lostPrice] = [safe, lost];
    for (let i = 0; i < bisections; i += 1) {
      const middle = (safePrice + lostPrice) / 2n;
      if (isLost(middle)) lostPrice = middle;
      else safePrice = middle;
    }
    return roundDown(lostPrice, pair.decimals);
  };
  const lines = simulatedGrids
    .flatMap((simulatedGrid) => simulatedGrid[side].map((line) => ({ simulatedGrid, line })))
    .toSorted((a, b) => Number(isDown ? b.line - a.line : a.line - b.line));
  for (const { simulatedGrid, line } of lines) {
    if (isLost(line)) return findLiquidation(lastLine, line);
    left += fillOrder(simulatedGrid, line, isDown);
    lastLine = line;
  }
  const far = isDown ? 0n : lastLine * 1000n;
  return isLost(far) ? findLiquidation(lastLine, far) : 0n;
};

export const lastPricesOf = (details: Parameters<typeof lastPriceOn>[1]) =>
  details.grids.some(({ amount, size }) => amount || size)
    ? { down: lastPriceOn('below', details), up: lastPriceOn('above', details) }
    : { down: 0n, up: 0n };
