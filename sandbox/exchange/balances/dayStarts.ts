import { dayStartOf } from '../../core/clock';
import { day } from '../../core/spans';
import { house } from '../ledger';
import { type Books, totalsOf } from './worth';

/** For how many days that is told. */
const kept = 30;

/** Remembers what everybody had when each of the last days began, in universal time: the latest day last. */
export const followDayStarts = (books: Books) => {
  const { events, ledger } = books;
  let days: { time: number; totals: Map<string, ReturnType<typeof totalsOf>> }[] = [];
  const users = new Set<string>();
  /** How much of the journal has been looked at. */
  let read = 0;
  const waitForNext = () =>
    events.at(dayStartOf(events.now()) + day, () => {
      for (; read < ledger.journal.length; read += 1) users.add(ledger.journal[read]?.to.split('/')[0] ?? '');
      users.delete(house);
      const totals = new Map([...users].map((userId) => [userId, totalsOf(books, userId)]));
      days = [...days, { time: dayStartOf(events.now()), totals }].slice(-kept);
      waitForNext();
    });
  waitForNext();
  return (userId: string) =>
    days.flatMap(({ time, totals }) => {
      const had = totals.get(userId);
      return had ? [{ time, ...had }] : [];
    });
};
