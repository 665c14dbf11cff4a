import { replaceEqualDeep } from '@tanstack/react-query';
import {
  defer,
  filter,
  finalize,
  map,
  merge,
  type Observable,
  repeat,
  retry,
  scan,
  startWith,
  Subject,
  switchMap,
} from 'rxjs';
import { createUserValue } from '@/base/store/userValue';
import { streamMissed$ } from './accountStream';

/** All records, or a single one that is new or has changed. */
export type News<Row> = { all: readonly Row[] } | { one: Row };

interface Source<Row, Kept> {
  ask: () => Observable<readonly Row[]>;
  pushes: Observable<Row>;
  /** What is known after some news; nothing for a push before the first answer, of which it is a part. */
  take: (known: Kept | undefined, news: News<Row>) => Kept | undefined;
}

/**
 * Records of the user whose changes the account's stream tells. They are asked for after each gap in it, and once a minute:
 * what changed before it was open is told by nobody. What it tells while an answer is on its way comes behind the answer.
 */
export const createLiveRecords = <Row, Kept>({ ask, pushes, take }: Source<Row, Kept>) => {
  const refreshes = new Subject<void>();
  const answer = defer(() => {
    const heard: Row[] = [];
    const listening = pushes.subscribe((row) => heard.push(row));
    return ask().pipe(
      map((rows) => ({ all: [...rows, ...heard] })),
      finalize(() => listening.unsubscribe()),
    );
  }).pipe(retry({ delay: 10_000 }), repeat({ delay: 60_000 }));
  const news: Observable<News<Row>> = merge(
    pushes.pipe(map((one) => ({ one }))),
    merge(streamMissed$, refreshes).pipe(
      startWith(undefined),
      switchMap(() => answer),
    ),
  );
  const records = createUserValue<Kept>((last) =>
    news.pipe(
      // What has not changed stays the same object: its readers hear of nothing.
      scan((known: Kept | undefined, one) => replaceEqualDeep(known, take(known, one)), last),
      filter((known) => known !== undefined),
    ),
  );
  return {
    ...records,
    /** After a change of one's own: the stream may not have been open yet. */
    refresh: () => refreshes.next(),
  };
};
