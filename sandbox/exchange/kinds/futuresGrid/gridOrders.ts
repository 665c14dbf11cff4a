// Simulates the orders of a futures grid.

import type { BotTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
import { futuresFee } from '../../futures/position';
import { type Money, multiply } from '../../money';
import type { PositionBook } from '../positionBook';
import { createWatches } from '../watches';
import type { Grid } from './gridLines';

interface Callbacks {
  /** Called with the profit of each closed part. */
  earn: (profit: Money) => void;
  /**
   * Starts further price watches, such as for a range that follows the price, and returns the functions that stop them. Called
   * each time the watches of the orders are renewed.
   */
  extraWatches: () => (() => void)[];
}

/** Whether a trade reduces a position instead of adding to it. */
const isReducing = (positionSize: Money, side: 'buy' | 'sell') =>
  side === 'buy' ? positionSize < 0n : positionSize > 0n;

/**
 * Orders of a futures grid. Only the nearest order on each side is watched. When its price is reached, it opens or closes a part
 * of the position, and the next orders are watched.
 */
export const createGridOrders = (
  desk: TradingDesk,
  book: PositionBook,
  { earn, extraWatches }: Callbacks,
) => {
  const trades: BotTrade[] = [];
  /** Opening trades of the parts that are not closed yet. Parts of the initial position have none. */
  const openings = new Map<number, BotTrade>();
  const priceWatches = createWatches();
  let grid: Grid | undefined;

  /** Watches the prices of the nearest orders. */
  const wait = () =>
    priceWatches.begin(() => {
      // A fully hedged grid only has its initial position, which needs no watches.
      if (!grid || grid.isHedged) return [];
      const { ladder, emptyLine } = grid;
      const [buyLine, sellLine] = [ladder.line(emptyLine - 1), ladder.line(emptyLine + 1)];
      return [
        ...(buyLine === undefined ? [] : [desk.atPrice('below', buyLine, () => trade('buy'))]),
        ...(sellLine === undefined ? [] : [desk.atPrice('above', sellLine, () => trade('sell'))]),
        ...extraWatches(),
      ];
    });

  /** Fills the nearest order on a side. The line of the order becomes the empty one. */
  const trade = (side: 'buy' | 'sell') => {
    if (!grid) return;
    const { ladder, amount, emptyLine } = grid;
    // Part n lies between the lines n and n + 1. It is bought at the lower line and sold at the upper one.
    const part = side === 'buy' ? emptyLine - 1 : emptyLine;
    const [lower, upper] = [ladder.line(part) ?? 0n, ladder.line(part + 1) ?? 0n];
    const fees = multiply(multiply(lower + upper, amount), futuresFee.maker);
    const profit = multiply(upper - lower, amount) - fees;
    const isClosing = isReducing(book.size(), side);
    const executedTrade = book.trade({
      size: side === 'buy' ? amount : -amount,
      price: side === 'buy' ? lower : upper,
      rate: futuresFee.maker,
      ...(isClosing && { closes: openings.get(part), earned: profit }),
    });
    trades.push(executedTrade);
    if (isClosing) {
      openings.delete(part);
      earn(profit);
    } else openings.set(part, executedTrade);
    grid.emptyLine += side === 'buy' ? -1 : 1;
    wait();
    desk.changed();
  };

  return {
    trades,
    grid: () => grid,
    /** Replaces the grid, and trades the difference between its initial position and the current one. Call `wait` afterwards. */
    lay: (newGrid: Grid) => {
      grid = newGrid;
      openings.clear();
      const sizeDifference = newGrid.size - book.size();
      if (sizeDifference) book.trade({ size: sizeDifference, tag: 'open_position' });
    },
    wait,
    stopWatching: priceWatches.stopWatching,
  };
};
