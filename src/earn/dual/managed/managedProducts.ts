import { catchError, forkJoin, map, of } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { DualCoinMgrAPI, DualCoinMgrPermission, type ManagedProduct } from './DualCoinMgrAPI';

// Investments that the exchange manages, or that others make with a user's money. Not everybody may use them.

interface Managed {
  /** Nothing as long as nobody has told. */
  isPermitted?: boolean;
  /** What takes money now comes first. Who isn't permitted sees what they still have, which takes no more. */
  products: ManagedProduct[];
}

const openFirst = (products: readonly ManagedProduct[], isOpen: (product: ManagedProduct) => boolean) => [
  ...products.filter(isOpen),
  ...products.filter((product) => !isOpen(product)),
];

export const takesMoney = ({ enabled, investable }: ManagedProduct) => Boolean(enabled ?? investable);

type Part = 'managed' | 'entrusted';
const requests = {
  managed: [DualCoinMgrAPI.getPermissionType, DualCoinMgrAPI.queryProducts],
  entrusted: [DualCoinMgrAPI.getEntrustPermission, DualCoinMgrAPI.queryEntrustProducts],
} as const;

export const managedProducts = (part: Part): Question<Managed> => ({
  key: ['earnDual', 'managed', part],
  ask: () => {
    const [askPermission, askProducts] = requests[part];
    return forkJoin([
      // Whoever has money in a product can get at it all the same.
      askPermission().pipe(catchError(() => of(undefined))),
      askProducts(),
    ]).pipe(
      map(([permission, products]) => {
        const isPermitted = permission
          ? permission.status === DualCoinMgrPermission.ACCEPTED
          : queries.read(managedProducts(part))?.isPermitted;
        const held = products.filter(({ amount }) => Number(amount) !== 0);
        const closed = held.map((product) => ({ ...product, enabled: false, investable: false }));
        return { isPermitted, products: isPermitted === false ? closed : openFirst(products, takesMoney) };
      }),
    );
  },
});
