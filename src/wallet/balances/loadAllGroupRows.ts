import { EMPTY, expand, type Observable, of, reduce } from 'rxjs';
import { AssetAPILib } from './AssetAPILib';
import type { BalanceGroup } from './balanceRecords';

/**
 * Loads all rows of a group, as the balances contain only the first page of long ones. Fails if the server omits the token of the
 * next page.
 */
export const loadAllGroupRows = (
  { type, list = [], has_more }: Pick<BalanceGroup, 'type' | 'list' | 'has_more'>,
  app_lang: string,
): Observable<NonNullable<BalanceGroup['list']>> => {
  if (!has_more) return of(list);
  const page = (page_token: string) => AssetAPILib.getBalancesFullDetail({ app_lang, type, page_token });
  // Starts again with the first page ("0"), as the balances don't contain the token of the second one.
  return page('0').pipe(
    expand(({ has_more: hasNext, next_page_token: next }) => {
      if (!hasNext) return EMPTY;
      if (!next) throw new Error(`The group ${type} has no further page`);
      return page(next);
    }),
    reduce((rows: NonNullable<BalanceGroup['list']>, { list: nextRows = [] }) => [...rows, ...nextRows], []),
  );
};
