import type { BotTrade, Desk } from '../../bots/bot';
import { futuresFee } from '../../futures/position';
import { type Money, times } from '../../money';
import type { Book } from '../futuresBook';
import type { Grid } from '../futuresTerms';
import { createWatches } from './watches';

interface Around {
  /** Called with the profit of each part that was closed again. */
  earn: (profit: Money) => void;
  /** What else waits while the orders do. */
  alsoWait: () => (() => void)[];
}

/**
 * The orders of a grid: one waits below the price, one above it. When the price gets to one, a part of the position opens or
 * closes, and the next two wait.
 */
export const createGridOrders = (desk: Desk, book: Book, { earn, alsoWait }: Around) => {
  const trades: BotTrade[] = [];
  /** The trade that has opened a part which is not closed yet. */
  const openings = new Map<number, BotTrade>();
  const waiting = createWatches();
  let grid: Grid | undefined;

  const wait = () =>
    waiting.begin(() => {
      if (!grid || grid.isStill) return [];
      const { parts, ladder } = grid;
      const at = (side: 'below' | 'above', line: number, act: () => void) =>
        desk.atPrice(side, ladder.line(line) ?? 0n, act);
      return [
        ...(parts > 0 ? [at('below', parts - 1, () => trade(parts - 1, true))] : []),
        ...(parts < ladder.count ? [at('above', parts + 1, () => trade(parts, false))] : []),
        ...alsoWait(),
      ];
    });

  /** A part is bought at its lower line, and sold at its upper one. */
  const trade = (part: number, isBuying: boolean) => {
    if (!grid) return;
    const { ladder, amount } = grid;
    const [lower, upper] = [ladder.line(part) ?? 0n, ladder.line(part + 1) ?? 0n];
    const held = book.size();
    const isClosing = held !== 0n && held > 0n !== isBuying;
    const done = book.trade({
      size: isBuying ? amount : -amount,
      price: isBuying ? lower : upper,
      rate: futuresFee.maker,
      closes: isClosing ? openings.get(part) : undefined,
    });
    trades.push(done);
    if (isClosing) {
      const profit = times(upper - lower, amount) - times(times(lower + upper, amount), futuresFee.maker);
      openings.delete(part);
      done.earned = profit;
      earn(profit);
    } else openings.set(part, done);
    grid.parts += isBuying ? -1 : 1;
    wait();
    desk.changed();
  };

  return {
    trades,
    grid: () => grid,
    /** Begins with another grid: trades at once what the position lacks for it. */
    lay: (next: Grid) => {
      grid = next;
      openings.clear();
      const missing = next.size - book.size();
      if (missing) book.trade({ size: missing, tag: 'open_position' });
    },
    wait,
    rest: waiting.rest,
  };
};
