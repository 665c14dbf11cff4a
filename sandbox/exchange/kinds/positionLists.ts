// Lists the funding payments and available margin of simulated futures bots.

import type { TradingDesk } from '../bots/tradingDesk';
import { houseAccount } from '../ledger';
import { formatMoney, type Money } from '../money';
import { pageOf } from '../pages';
import type { PositionBook } from './positionBook';

/**
 * Additional lists of bots with leverage, by the last part of their path: funding payments and available margin. Timestamps are
 * in units of `timeUnit` milliseconds: 1000 for bots, 1 for one-click positions.
 */
export const positionLists = (
  desk: TradingDesk,
  books: readonly PositionBook[],
  spare: () => Money,
  { timeUnit = 1000 } = {},
) => ({
  incomes: (query: Record<string, string>) => {
    const selectedTypes = query.income_type__in?.split(',');
    if (selectedTypes && !selectedTypes.includes('funding_fee')) return pageOf([], query);
    const { ledger } = desk.core;
    // `of`: id of the position to which a ledger entry belongs.
    const payments = ledger.journal.filter(
      ({ why, of = '' }) => why === 'funding' && books.some((book) => book.ids().includes(of)),
    );
    const rows = payments.map(({ time, from, coin, amount }) => ({
      amount: formatMoney(from === houseAccount ? amount : -amount),
      coin,
      timestamp: Math.floor(time / timeUnit),
    }));
    return pageOf(rows.toReversed(), query);
  },
  /** Empty by default. Bots with changeable settings override it. */
  adjust_record_list: (query: Record<string, string>) => pageOf([], query),
  idle_funds: () => ({ idle_funds: [{ coin: desk.pair.quote, transferable: formatMoney(spare()) }] }),
});
