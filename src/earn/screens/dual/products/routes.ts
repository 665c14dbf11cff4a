import type { DualProduct } from '@/earn/dual/terms';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Products of a pair, by default of the first one. */
    DualCoinFMProductList: { base?: string; quote?: string } | undefined;
    /** Explains dual investments with this product as the example. `product` is shown without another request. */
    DualIntroPage: { product_id: string; product?: DualProduct };
  }
}
