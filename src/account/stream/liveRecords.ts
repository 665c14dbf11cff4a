import { replaceEqualDeep } from '@tanstack/react-query';
import {
  defer,
  filter,
  finalize,
  first,
  map,
  merge,
  type Observable,
  repeat,
  retry,
  scan,
  startWith,
  Subject,
  switchMap,
  timer,
} from 'rxjs';
import { createUserValue } from '@/base/store/userValue';
import type { Data } from '@/network/answer/fields';
import { isStreamConnected, missedUpdates$ } from './accountStream';

/** All records, or a single one that is new or has changed. */
export type News<Row> = { all: readonly Row[] } | { one: Row };

interface Source<Row, Kept> {
  ask: () => Observable<readonly Row[]>;
  pushes: Observable<Data>;
  /** The record that a push is about, if it is known. */
  find: (known: Kept, push: Data) => Row | undefined;
  /**
   * Reads a push over the record that it changes: it may tell no more than what has changed. Nothing where it doesn't say enough
   * of one that isn't known.
   */
  read: (push: Data, last?: Row) => Row | undefined;
  /** What is known after some news. */
  take: (known: Kept | undefined, news: News<Row>) => Kept | undefined;
}

const period = 5000;
/** While changes are told, so many periods lie between two questions. */
const calmPeriods = 12;

const nextTurn = () =>
  timer(period, period).pipe(first((turn) => turn + 1 === calmPeriods || !isStreamConnected()));

/**
 * Records of the user whose changes the account's stream tells. They are asked for after each gap in it, and once a minute:
 * what changed before it was open is told by nobody. While none is heard, they are asked for all the time. What it tells
 * while an answer is on its way comes behind the answer.
 */
export const createLiveRecords = <Row, Kept>({ ask, pushes, find, read, take }: Source<Row, Kept>) => {
  const refreshes = new Subject<void>();
  const answer = defer(() => {
    const heard: Data[] = [];
    const listening = pushes.subscribe((push) => heard.push(push));
    return ask().pipe(
      map((all) => ({ all, heard })),
      finalize(() => listening.unsubscribe()),
    );
  }).pipe(retry({ delay: 10_000 }), repeat({ delay: nextTurn }));
  const withPush = (known: Kept | undefined, push: Data): Kept | undefined => {
    // It is a part of the first answer.
    if (known === undefined) return undefined;
    const one = read(push, find(known, push));
    if (one !== undefined) return take(known, { one });
    queueMicrotask(() => refreshes.next());
    return known;
  };
  const news = merge(
    pushes.pipe(map((push) => ({ all: undefined, heard: [push] }))),
    merge(missedUpdates$, refreshes).pipe(
      startWith(undefined),
      switchMap(() => answer),
    ),
  );
  const records = createUserValue<Kept>((last) =>
    news.pipe(
      // What has not changed stays the same object: its readers hear of nothing.
      scan((known: Kept | undefined, { all, heard }) => {
        const answered = all ? take(known, { all }) : known;
        return replaceEqualDeep(known, heard.reduce(withPush, answered));
      }, last),
      filter((known) => known !== undefined),
    ),
  );
  return {
    ...records,
    /** After a change of one's own: the stream may not have been open yet. */
    refresh: () => refreshes.next(),
  };
};
