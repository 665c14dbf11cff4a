import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';

/** Whoever has the product hands it over: it fills the first moment. */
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
