// Simulates the daily records of total balances.

import { utcDayStart } from '../../core/clock';
import { day } from '../../core/spans';
import { houseAccount } from '../ledger';
import { type BalanceSources, totalsOf } from './balanceValues';

/** Number of days for which totals are stored. */
const maxDays = 30;

/**
 * Records the value of each user's balances at the start of each day (UTC). Returns a function that reads those of a user, the
 * latest last.
 */
export const recordDailyTotals = (books: BalanceSources) => {
  const { events, ledger } = books;
  let days: { time: number; totals: Map<string, ReturnType<typeof totalsOf>> }[] = [];
  const users = new Set<string>();
  /** Number of journal entries that have been processed. */
  let processedEntries = 0;
  const scheduleNextDay = () =>
    events.at(utcDayStart(events.now()) + day, () => {
      // Accounts start with the id of their user, such as "USER/spot".
      for (; processedEntries < ledger.journal.length; processedEntries += 1)
        users.add(ledger.journal[processedEntries]?.to.split('/')[0] ?? '');
      users.delete(houseAccount);
      const totals = new Map([...users].map((userId) => [userId, totalsOf(books, userId)]));
      days = [...days, { time: utcDayStart(events.now()), totals }].slice(-maxDays);
      scheduleNextDay();
    });
  scheduleNextDay();
  return (userId: string) =>
    days.flatMap(({ time, totals }) => {
      const total = totals.get(userId);
      return total ? [{ time, ...total }] : [];
    });
};
