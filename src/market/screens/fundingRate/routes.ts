import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';

declare module '@/base/route/params' {
  interface RouteParams {
    FundingRatePage: {
      /** Always passed when opening the page, but lost by a reload, as the address has only `pair`. */
      symbol: ExchangeSymbol;
      /** Key of the pair in the address. */
      pair: string;
      /** Shown until newer data arrives. */
      initFutures?: FuturesIndex;
    };
  }
}
