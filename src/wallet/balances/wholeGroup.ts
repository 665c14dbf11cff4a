import { EMPTY, expand, type Observable, of, reduce } from 'rxjs';
import { AssetAPILib } from './AssetAPILib';
import type { BalanceGroup } from './balanceRecords';

/**
 * All rows of a group. The balances bring the first of a long one only: then it is asked for page by page. Where the way to
 * the next page isn't told, nobody knows the whole, and this fails.
 */
export const wholeGroup = (
  { type, list = [], has_more }: Pick<BalanceGroup, 'type' | 'list' | 'has_more'>,
  app_lang: string,
): Observable<NonNullable<BalanceGroup['list']>> => {
  if (!has_more) return of(list);
  const page = (page_token: string) => AssetAPILib.getBalancesFullDetail({ app_lang, type, page_token });
  return page('0').pipe(
    expand(({ has_more: isFollowed, next_page_token: next }) => {
      if (!isFollowed) return EMPTY;
      if (!next) throw new Error(`Nobody has told how the group ${type} goes on`);
      return page(next);
    }),
    reduce((rows: NonNullable<BalanceGroup['list']>, { list: further = [] }) => [...rows, ...further], []),
  );
};
