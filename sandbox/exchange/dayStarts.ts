/*
 * Snapshots the totals of users at each midnight, with a timer that sets itself again. The
 * returned lookup gives undefined before the first midnight and for users missing from the latest
 * snapshot.
 */
import { house } from './ledger';
import { type Books, totalsOf } from './worth';

const day = 86_400_000;
export const dayStartOf = (time: number) => time - (time % day);

/** Remembers what everybody had when the day began, in universal time. */
export const followDayStarts = (books: Books) => {
  const { events, ledger } = books;
  let totals = new Map<string, ReturnType<typeof totalsOf>>();
  const waitForNext = () =>
    events.at(dayStartOf(events.now()) + day, () => {
      // Account names begin with the user id, as in `user/spot`.
      const users = new Set(ledger.journal.map(({ to }) => to.split('/')[0] ?? ''));
      users.delete(house);
      totals = new Map([...users].map((userId) => [userId, totalsOf(books, userId)]));
      waitForNext();
    });
  waitForNext();
  return (userId: string) => totals.get(userId);
};
