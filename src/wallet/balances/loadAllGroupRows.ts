import { EMPTY, expand, type Observable, of, reduce } from 'rxjs';
import { AssetAPILib } from './AssetAPILib';
import type { BalanceGroup } from './balanceRecords';

/** Loads all rows of a group, as the balances contain only the first page of long ones. Fails if a page has no token of the next. */
export const loadAllGroupRows = (
  { type, list = [], has_more, next_page_token: next }: Omit<BalanceGroup, 'title'>,
  app_lang: string,
): Observable<NonNullable<BalanceGroup['list']>> => {
  if (!has_more) return of(list);
  const page = (page_token: string) => AssetAPILib.getBalancesFullDetail({ app_lang, type, page_token });
  // Some servers omit the token in the balances: load the first page ("0") again then.
  const first: Observable<BalanceGroup> =
    next && next !== '0' ? of({ type, list, has_more, next_page_token: next }) : page('0');
  return first.pipe(
    expand(({ has_more: hasNext, next_page_token: token }) => {
      if (!hasNext) return EMPTY;
      if (!token) throw new Error(`The group ${type} has no further page`);
      return page(token);
    }),
    reduce((rows: NonNullable<BalanceGroup['list']>, { list: nextRows = [] }) => [...rows, ...nextRows], []),
  );
};
