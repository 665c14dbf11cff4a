// Simulates the orders of a futures grid.

import type { BotTrade, TradingDesk } from '../../bots/bot';
import { futuresFee } from '../../futures/position';
import { type Money, multiply } from '../../money';
import type { Grid } from '../futuresTerms';
import type { PositionBook } from '../positionBook';
import { createWatches } from './watches';

interface Callbacks {
  /** Called with the profit of each closed part. */
  earn: (profit: Money) => void;
  /**
   * Starts further price watches, such as for a range that follows the price, and returns the functions that stop them. Called
   * each time the watches of the orders are renewed.
   */
  extraWatches: () => (() => void)[];
}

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
      // `parts` is the number of buy orders. The grid line with this index has no order.
      const { parts, ladder } = grid;
      const watchLine = (side: 'below' | 'above', line: number, act: () => void) =>
        desk.atPrice(side, ladder.line(line) ?? 0n, act);
      return [
        ...(parts > 0 ? [watchLine('below', parts - 1, () => trade(parts - 1, true))] : []),
        ...(parts < ladder.count ? [watchLine('above', parts + 1, () => trade(parts, false))] : []),
        ...extraWatches(),
      ];
    });

  /** Part n lies between the grid lines n and n + 1: buys it at the lower line, or sells it at the upper one. */
  const trade = (part: number, isBuying: boolean) => {
    if (!grid) return;
    const { ladder, amount } = grid;
    const [lower, upper] = [ladder.line(part) ?? 0n, ladder.line(part + 1) ?? 0n];
    const positionSize = book.size();
    const isClosing = positionSize !== 0n && positionSize > 0n !== isBuying;
    const profit =
      multiply(upper - lower, amount) - multiply(multiply(lower + upper, amount), futuresFee.maker);
    const executedTrade = book.trade({
      size: isBuying ? amount : -amount,
      price: isBuying ? lower : upper,
      rate: futuresFee.maker,
      ...(isClosing && { closes: openings.get(part), earned: profit }),
    });
    trades.push(executedTrade);
    if (isClosing) {
      openings.delete(part);
      earn(profit);
    } else openings.set(part, executedTrade);
    grid.parts += isBuying ? -1 : 1;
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
