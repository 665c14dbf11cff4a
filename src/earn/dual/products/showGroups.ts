import { map, type Observable, of, switchMap } from 'rxjs';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { type DualGroup, isCompleteGroup } from '@/earn/dual/productGroups';
import type { ServerQuery } from '@/network/query/cache';

/**
 * Some servers return only the position of each group, but not its pair. Then the groups are taken from the suggested products.
 * `isOnNewerHost` selects the newer host, which no page does at present.
 */
export const queryShowGroups = (isOnNewerHost = false): Observable<DualGroup[]> =>
  DCMV2.queryDualShowGroup(isOnNewerHost).pipe(
    switchMap((groups) =>
      groups.length && !groups.some(isCompleteGroup)
        ? DCMV2.queryTakeProfitProductsV2().pipe(map((suggested) => suggested.groups))
        : of(groups.toSorted((a, b) => a.sort - b.sort)),
    ),
    map((groups) => groups.filter(isCompleteGroup)),
  );

/** Groups of products, in display order. */
export const dualShowProducts = (isOnNewerHost = false): ServerQuery<DualGroup[]> => ({
  key: ['earnDual', 'groups', isOnNewerHost],
  queryFn: () => queryShowGroups(isOnNewerHost),
});
