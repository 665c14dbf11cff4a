import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';

/** `product` is shown while the current record loads. */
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
