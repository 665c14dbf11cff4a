import type { DualProduct } from '@/earn/dual/terms';

declare module '@/base/route/params' {
  interface RouteParams {
    /** The pair to select. Default: the first one. */
    DualCoinFMProductList: { base?: string; quote?: string } | undefined;
    /** `product` is shown without another request. */
    DualIntroPage: { product_id: string; product?: DualProduct };
  }
}
