import { map, type Observable, switchMap } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';

export interface Lists<Row> {
  running: Observable<readonly Row[]>;
  ended: Observable<readonly Row[]>;
  /** Selects the record of the request. */
  pick: (rows: readonly Row[]) => Row | undefined;
  /** Whether the record has failed, or was cancelled or redeemed by the user. False if its term is over. */
  isReversed: (row: Row) => boolean;
}

/**
 * Finds the record of a request whose response was lost. Returns it as `CancelledSince` if it was reversed: the user can then
 * repeat the request to create a new one. An investment whose term is over has succeeded, and must not be repeated unasked.
 */
export const findInLists = <Row>({
  running,
  ended,
  pick,
  isReversed,
}: Lists<Row>): Observable<SearchResult<Row>> =>
  // Loaded one after the other: a record that ends meanwhile is then in both lists, instead of neither.
  running.pipe(
    switchMap((runningRows) =>
      ended.pipe(
        map((endedRows) => {
          const found = pick([...runningRows, ...endedRows]);
          return found && isReversed(found) ? new CancelledSince(found) : found;
        }),
      ),
    ),
  );
