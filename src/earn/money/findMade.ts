import { map, type Observable, switchMap } from 'rxjs';
import { CancelledSince, type Found } from '@/change/change';

interface Lists<Row> {
  running: Observable<readonly Row[]>;
  ended: Observable<readonly Row[]>;
  /** The record of the request. */
  pick: (rows: readonly Row[]) => Row | undefined;
  /** Of one that still stands among those that run. */
  hasEnded: (row: Row) => boolean;
}

/** What a request has made whose answer was lost. Who chooses the same once more after its end means another one. */
export const findMade = <Row>({ running, ended, pick, hasEnded }: Lists<Row>): Observable<Found<Row>> =>
  // One after the other: what ends meanwhile stands in both lists then, and not in neither.
  running.pipe(
    switchMap((open) =>
      ended.pipe(
        map((over) => {
          const found = pick([...open, ...over]);
          return found && (hasEnded(found) || over.includes(found)) ? new CancelledSince(found) : found;
        }),
      ),
    ),
  );
