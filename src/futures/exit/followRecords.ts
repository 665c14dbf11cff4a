import { defer, finalize, map, merge, type Observable, repeat, retry, startWith, switchMap } from 'rxjs';
import { streamMissed$ } from '@/account/stream/accountStream';

/** All records, or a single one that is new or has changed. */
export type News<Row> = { all: readonly Row[] } | { one: Row };

interface Source<Row> {
  ask: () => Observable<readonly Row[]>;
  pushes: Observable<Row>;
  /** After a change of one's own: the stream may not have been open yet. */
  refreshes: Observable<unknown>;
}

/**
 * Records whose changes the account's stream tells. They are asked for after each gap in it, and once a minute: what
 * changed before it was open is told by nobody. What it tells while an answer is on its way comes behind the answer.
 */
export const followRecords = <Row>({ ask, pushes, refreshes }: Source<Row>): Observable<News<Row>> => {
  const answer = defer(() => {
    const heard: Row[] = [];
    const listening = pushes.subscribe((row) => heard.push(row));
    return ask().pipe(
      map((rows) => ({ all: [...rows, ...heard] })),
      finalize(() => listening.unsubscribe()),
    );
  }).pipe(retry({ delay: 10_000 }), repeat({ delay: 60_000 }));
  return merge(
    pushes.pipe(map((one) => ({ one }))),
    merge(streamMissed$, refreshes).pipe(
      startWith(undefined),
      switchMap(() => answer),
    ),
  );
};
