import { map, type Observable, switchMap } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';

export interface Lists<Row> {
  running: Observable<readonly Row[]>;
  ended: Observable<readonly Row[]>;
  /** Selects the record of the request. */
  pick: (rows: readonly Row[]) => Row | undefined;
  /** Whether a record that is still in the running list has ended. */
  hasEnded: (row: Row) => boolean;
}

/**
 * Finds the record of a request whose response was lost. Returns it as `CancelledSince` if it has ended: the user can then repeat
 * the request to create a new one.
 */
export const findInLists = <Row>({
  running,
  ended,
  pick,
  hasEnded,
}: Lists<Row>): Observable<SearchResult<Row>> =>
  // Loaded one after the other: a record that ends meanwhile is then in both lists, instead of neither.
  running.pipe(
    switchMap((runningRows) =>
      ended.pipe(
        map((endedRows) => {
          const found = pick([...runningRows, ...endedRows]);
          return found && (hasEnded(found) || endedRows.includes(found)) ? new CancelledSince(found) : found;
        }),
      ),
    ),
  );
