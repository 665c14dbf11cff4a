import type { DualProduct } from '@/earn/dual/terms';

declare module '@/base/route/params' {
  interface RouteParams {
    /** The pair to begin with; the first one where it is left out. */
    DualCoinFMProductList: { base?: string; quote?: string } | undefined;
    /** Whoever has the product hands it over: it fills the first moment. */
    DualIntroPage: { product_id: string; product?: DualProduct };
  }
}
