import { catchError, forkJoin, map, of } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { DualCoinMgrAPI, DualCoinMgrPermission, type ManagedProduct } from './DualCoinMgrAPI';

// Dual investments that the exchange ("managed") or a third party ("entrusted") makes for users with permission.

interface ManagedState {
  /** Undefined while unknown. */
  isPermitted?: boolean;
  /** Open products first. Without permission only those that the user has invested in, all of them closed. */
  products: ManagedProduct[];
}

const sortOpenFirst = (products: readonly ManagedProduct[], isOpen: (product: ManagedProduct) => boolean) => [
  ...products.filter(isOpen),
  ...products.filter((product) => !isOpen(product)),
];

/** Managed products have `enabled`, entrusted ones `investable`. */
export const isOpenForInvestment = ({ enabled, investable }: ManagedProduct) =>
  Boolean(enabled ?? investable);

type ManagedKind = 'managed' | 'entrusted';
const requests = {
  managed: [DualCoinMgrAPI.getPermissionType, DualCoinMgrAPI.queryProducts],
  entrusted: [DualCoinMgrAPI.getEntrustPermission, DualCoinMgrAPI.queryEntrustProducts],
} as const;

export const managedProducts = (kind: ManagedKind): ServerQuery<ManagedState> => ({
  key: ['earnDual', 'managed', kind],
  queryFn: () => {
    const [queryPermission, queryProducts] = requests[kind];
    return forkJoin([
      // An unknown permission must not hide products that the user has invested in.
      queryPermission().pipe(catchError(() => of(undefined))),
      queryProducts(),
    ]).pipe(
      map(([permission, products]) => {
        const lastState = queries.read(managedProducts(kind));
        const isPermitted = permission
          ? permission.status === DualCoinMgrPermission.ACCEPTED
          : lastState?.isPermitted;
        // Includes products with an unknown amount, which is `NaN`.
        const invested = products.filter(({ amount }) => Number(amount) !== 0);
        const closed = invested.map((product) => ({ ...product, enabled: false, investable: false }));
        return {
          isPermitted,
          products: isPermitted === false ? closed : sortOpenFirst(products, isOpenForInvestment),
        };
      }),
    );
  },
});
