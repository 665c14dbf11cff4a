import { type Observable, of, switchMap } from 'rxjs';
import { toTimestamp } from '@/network/answer/fields';
import type { ListPage } from './ListPage';

type PageQuery<Row> = (cursor?: string) => Observable<ListPage<Row>>;

/** Loads the pages of a list up to the first for which `isLast` is true, or all by default. `all`: also the earlier rows. */
export const pagesUntil = <Row>(
  query: PageQuery<Row>,
  isLast: (rows: readonly Row[], all: readonly Row[]) => boolean = () => false,
): Observable<readonly Row[]> => {
  const load = (loaded: readonly Row[], cursor?: string): Observable<readonly Row[]> =>
    query(cursor).pipe(
      switchMap(({ rows, next }) => {
        const all = [...loaded, ...rows];
        // A server that ignores the cursor would return the same page forever.
        const hasMore = next && next !== cursor;
        return hasMore && !isLast(rows, all) ? load(all, next) : of(all);
      }),
    );
  return load([]);
};

/**
 * Loads the rows of a list back to a time, and possibly some older ones. The list starts with the newest. `time`: field with the
 * creation time.
 *
 * Searches for a lost request need this: the user can repeat it days later, when its record is no longer on the first page.
 */
export const rowsSince = <Row>(
  query: PageQuery<Row>,
  time: keyof Row,
  since: number,
): Observable<readonly Row[]> =>
  pagesUntil(query, (rows) => {
    // NaN for an empty page, and for rows without a time: these end the search, too.
    const oldestTime = toTimestamp(rows.at(-1)?.[time]);
    return !(oldestTime >= since);
  });
