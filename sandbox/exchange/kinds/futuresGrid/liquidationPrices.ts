// Calculates the liquidation prices of simulated futures grids.

import type { Pair } from '../../../market/pairs';
import { futuresFee, profitAt } from '../../futures/position';
import { maintenanceOf } from '../../futures/tiers';
import { absolute, divide, type Money, multiply, roundDown, sumOf } from '../../money';

/** Position of a grid with its next orders, to simulate price changes. */
export interface SimulatedGrid {
  /** Quantity in the base coin; negative for a short position. */
  size: Money;
  /** Average entry price. */
  entry: Money;
  /** Quantity of each order. */
  amount: Money;
  /** Prices of the buy orders below the current price, and of the sell orders above it. */
  below: readonly Money[];
  above: readonly Money[];
}

/**
 * Fills the order at a grid line, a purchase if the price is falling (`isDown`). Updates the position, and returns the realized
 * profit after its fee.
 */
const fillOrder = (simulatedGrid: SimulatedGrid, line: Money, isDown: boolean): Money => {
  const { size, entry, amount } = simulatedGrid;
  const sizeChange = isDown ? amount : -amount;
  const newSize = size + sizeChange;
  const fee = multiply(multiply(line, amount), futuresFee.maker);
  simulatedGrid.size = newSize;
  const isLong = size > 0n;
  // A purchase increases a long position, a sale a short one.
  const isIncreased = size === 0n || isLong === isDown;
  if (isIncreased) {
    simulatedGrid.entry = newSize ? divide(multiply(entry, size) + multiply(line, sizeChange), newSize) : 0n;
    return -fee;
  }
  // An order that is larger than the position closes it, and opens one in the other direction.
  const isReversed = newSize !== 0n && newSize > 0n !== isLong;
  if (isReversed) simulatedGrid.entry = line;
  const closedSize = isReversed ? size : -sizeChange;
  return multiply(line - entry, closedSize) - fee;
};

/** Halvings of the price range in the search for the liquidation price. */
const bisections = 60;

/**
 * Returns the liquidation price of positions with a common margin if the price only falls, or only rises, including the grid
 * orders that are filled on the way, or 0 if they can't be liquidated. `money` is the margin without unrealized profit.
 */
const liquidationPriceOn = (
  side: 'below' | 'above',
  { pair, price, money, grids }: { pair: Pair; price: Money; money: Money; grids: readonly SimulatedGrid[] },
): Money => {
  const isDown = side === 'below';
  const simulatedGrids = grids.map((grid) => ({ ...grid }));
  let [lastLine, remainingMoney] = [price, money];
  const isLiquidatedAt = (testPrice: Money) => {
    const unrealizedProfit = sumOf(simulatedGrids, (position) => profitAt(position, testPrice));
    const maintenanceMargin = sumOf(simulatedGrids, ({ size }) =>
      maintenanceOf(pair, multiply(testPrice, absolute(size))),
    );
    return remainingMoney + unrealizedProfit - maintenanceMargin <= 0n;
  };
  const findLiquidation = (initialSafePrice: Money, initialLiquidatedPrice: Money) => {
    let [safePrice, liquidatedPrice] = [initialSafePrice, initialLiquidatedPrice];
    for (let i = 0; i < bisections; i += 1) {
      const middle = (safePrice + liquidatedPrice) / 2n;
      if (isLiquidatedAt(middle)) liquidatedPrice = middle;
      else safePrice = middle;
    }
    return roundDown(liquidatedPrice, pair.decimals);
  };
  const lines = simulatedGrids
    .flatMap((simulatedGrid) => simulatedGrid[side].map((line) => ({ simulatedGrid, line })))
    .toSorted((a, b) => Number(isDown ? b.line - a.line : a.line - b.line));
  for (const { simulatedGrid, line } of lines) {
    if (isLiquidatedAt(line)) return findLiquidation(lastLine, line);
    remainingMoney += fillOrder(simulatedGrid, line, isDown);
    lastLine = line;
  }
  // A rise to 1000 times the highest line stands for an unlimited one.
  const farthestPrice = isDown ? 0n : lastLine * 1000n;
  return isLiquidatedAt(farthestPrice) ? findLiquidation(lastLine, farthestPrice) : 0n;
};

export const liquidationPricesOf = (details: Parameters<typeof liquidationPriceOn>[1]) =>
  details.grids.some(({ amount, size }) => amount || size)
    ? { down: liquidationPriceOn('below', details), up: liquidationPriceOn('above', details) }
    : { down: 0n, up: 0n };
