import { EMPTY, expand, firstValueFrom, type Observable, reduce } from 'rxjs';
import type { ListPage } from './usePagedList';

/** Loads a paged list completely. Fails if one of its pages fails. */
export const loadAllPages = <Item>(query: (cursor?: string) => Observable<ListPage<Item>>): Promise<Item[]> =>
  firstValueFrom(
    query().pipe(
      expand(({ next }) => (next ? query(next) : EMPTY)),
      reduce((rows: Item[], page) => [...rows, ...page.rows], []),
    ),
  );
