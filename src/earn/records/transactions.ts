import { forkJoin, from, map, type Observable, of, switchMap } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { earnProducts } from '@/earn/products/productQueries';
import { toListPage } from '@/earn/requests/recordPages';
import { getUserStakingHistory } from '@/earn/requests/records';
import type { StakingModuleTag } from '@/earn/terms';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import type { EarnRecord } from './earnRecord';

const pageSize = 20;

/** A record with the tag of its product, which the server omits. */
export interface KnownRecord extends EarnRecord {
  tag: StakingModuleTag;
}

const lastTransactionsOf = (tag: StakingModuleTag): Observable<KnownRecord[]> =>
  from(queries.fetch(earnProducts(tag))).pipe(
    switchMap((products) => {
      // Money of portfolios lies in their parts.
      const ids = products.flatMap(({ product_id, composite_products: parts = [] }) =>
        parts.length ? parts.map((part) => part.product_id) : [product_id],
      );
      // '': transactions of all types.
      return ids.length ? forkJoin(ids.map((id) => getUserStakingHistory(id, '', 1, pageSize, tag))) : of([]);
    }),
    map((pages) => pages.flatMap(({ records }) => records.map((record) => ({ ...record, tag })))),
  );

/** Up to 20 latest transactions of each product of some kinds, newest first. The server returns only one product per request. */
export const lastTransactions = (tags: readonly StakingModuleTag[]): ServerQuery<readonly KnownRecord[]> => ({
  key: ['earnRecords', 'last', tags],
  queryFn: () =>
    forkJoin(tags.map(lastTransactionsOf)).pipe(
      map((lists) => lists.flat().toSorted((a, b) => b.time - a.time)),
    ),
});

/** Investments, redemptions and claimed profits of a product, newest first. */
export const useTransactions = (tag: StakingModuleTag, productId: string) =>
  usePagedList<EarnRecord, number>({
    key: ['earnRecords', tag, productId, 'transactions'],
    queryFn: (page = 1) =>
      // '': transactions of all types.
      getUserStakingHistory(productId, '', page, pageSize, tag).pipe(map(toListPage(pageSize))),
  });
