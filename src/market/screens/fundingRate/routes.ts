import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';

declare module '@/base/route/params' {
  interface RouteParams {
    FundingRatePage: {
      /** Missing after a reload, as it isn't part of the address. The page then finds it by `pair`. */
      symbol: ExchangeSymbol;
      /** Key of the pair in the address. */
      pair: string;
      /** Shown until newer data arrives. */
      initFutures?: FuturesIndex;
    };
  }
}
