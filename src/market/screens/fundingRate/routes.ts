import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';

declare module '@/base/route/params' {
  interface RouteParams {
    FundingRatePage: {
      /** Lost by a reload, as the address has only `pair`. `usePairOfPage` then finds the symbol by that key. */
      symbol: ExchangeSymbol;
      /** Key of the pair in the address. */
      pair: string;
      /** Shown until newer data arrives. */
      initFutures?: FuturesIndex;
    };
  }
}
