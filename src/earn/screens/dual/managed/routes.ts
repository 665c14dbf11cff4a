import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';

/** `product` is shown while the current record loads. */
interface ManagedPage {
  product_id: string;
  product?: ManagedProduct;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** A product that the exchange manages. */
    DualInvestDetailPage: ManagedPage;
    /** A product that a third party manages. */
    DualEntrustDetailPage: ManagedPage;
  }
}
