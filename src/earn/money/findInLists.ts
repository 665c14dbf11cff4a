import { map, type Observable, switchMap } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';

export interface Lists<Row> {
  running: Observable<readonly Row[]>;
  ended: Observable<readonly Row[]>;
  /** Selects the record of the request. */
  pick: (rows: readonly Row[]) => Row | undefined;
  /** Whether the user can repeat the request: the record was cancelled, or the user has closed it. */
  isCancelled: (row: Row) => boolean;
}

/**
 * Finds the record of a request whose response was lost, also if it has ended: repeating an investment that has run to its end
 * would invest twice.
 */
export const findInLists = <Row>({
  running,
  ended,
  pick,
  isCancelled,
}: Lists<Row>): Observable<SearchResult<Row>> =>
  // Loaded one after the other: a record that ends meanwhile is then in both lists, instead of neither.
  running.pipe(
    switchMap((runningRows) =>
      ended.pipe(
        map((endedRows) => {
          const found = pick([...runningRows, ...endedRows]);
          return found && isCancelled(found) ? new CancelledSince(found) : found;
        }),
      ),
    ),
  );
