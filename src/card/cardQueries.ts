import { EMPTY, expand, map, type Observable, reduce, take } from 'rxjs';
import type { PagedListQuery } from '@/component/list/usePagedList';
import { type Data, requireList, toPageCursor, toRecordOrEmpty } from '@/network/answer/fields';
import { type CallableQuery, createQueryFactory } from '@/network/query/createQueryFactory';
import { type Fields, hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';

// Functions that create queries to the card service, for single records and lists. `requests` defines the queries themselves.

const pageSize = 20;
/** Maximum number of pages searched for refunds of a payment. */
const maxPages = 5;

export const sendRequest = (path: string, data: Fields) =>
  sendQuery(`${hosts().straitsXHost}/${path}`, omitEmptyFields(data));

export const read = createQueryFactory('payCard', sendRequest);

/** `name`: field of the response that contains the list. */
export const readList = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
  name = 'list',
): CallableQuery<Item[]> => read(path, data, (response) => requireList(response, name).map(convert));

export const readPages = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
): PagedListQuery<Item> => ({
  key: ['payCardPages', path, data],
  queryFn: (page_cursor) =>
    sendRequest(path, { limit: pageSize, ...data, page_cursor }).pipe(
      map((response) => {
        const rows = requireList(response, 'records').map(convert);
        return { rows, next: rows.length ? toPageCursor(toRecordOrEmpty(response).page_cursor) : undefined };
      }),
    ),
});

/** Loads the first pages of a list, and joins their rows. */
export const loadFirstPages = <Item>({ queryFn: requestPage }: PagedListQuery<Item>): Observable<Item[]> =>
  requestPage().pipe(
    expand(({ next }) => (next ? requestPage(next) : EMPTY)),
    take(maxPages),
    reduce((loadedRows: Item[], { rows }) => [...loadedRows, ...rows], []),
  );
