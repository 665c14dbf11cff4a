// Watches the profit of simulated futures positions.

import type { TradingDesk } from '../bots/tradingDesk';
import { type Money, money, sumOf } from '../money';
import type { PositionBook } from './positionBook';

/** Profit of a position if it were closed at a price, including profit that was paid out before. */
const profitIn = (book: PositionBook, price: Money) => book.totalProfitAt(price) + book.paidOutProfit();

/** Total profit of several positions, realized and unrealized. */
export const totalProfitOf = (desk: TradingDesk, books: readonly PositionBook[]) => ({
  total: () => sumOf(books, (book) => profitIn(book, desk.price(book.pair))),
  /** Acts when the total profit reaches a level. Both are updated after each trade and transfer. */
  when: (side: 'below' | 'above', levelNow: () => Money, act: () => void) =>
    desk.watchBalances((stopWatching) => {
      if (!books.some((book) => book.size())) return undefined;
      const level = levelNow();
      const pairs = books.map(({ pair }) => pair);
      /** The highest profit within a time span with these prices; the lowest one if it has to fall to the level. */
      const extremeProfit = (lowPrices: number[], highPrices: number[]) =>
        books.reduce((sum, book, i) => {
          const isLong = book.size() > 0n;
          // A long position has its highest profit at the highest price, a short one at the lowest.
          const prices = isLong === (side === 'above') ? highPrices : lowPrices;
          return sum + profitIn(book, money((prices[i] ?? 0).toFixed(book.pair.decimals)));
        }, 0n);
      const canReachLevel = (lowPrices: number[], highPrices: number[]) => {
        const profit = extremeProfit(lowPrices, highPrices);
        return side === 'above' ? profit >= level : profit <= level;
      };
      return desk.when(pairs, canReachLevel, () => {
        stopWatching();
        act();
      });
    }),
});
