import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';

/** Page of a managed product. `managedKinds` has the differences of the two. `product` is shown while the current record loads. */
interface ManagedPage {
  product_id: string;
  product?: ManagedProduct;
}

declare module '@/base/route/params' {
  interface RouteParams {
    DualInvestDetailPage: ManagedPage;
    DualEntrustDetailPage: ManagedPage;
  }
}
