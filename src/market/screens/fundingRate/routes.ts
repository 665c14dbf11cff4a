import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';

declare module '@/base/route/params' {
  interface RouteParams {
    FundingRatePage: {
      symbol: ExchangeSymbol;
      /** The pair's key, for the address. */
      pair: string;
      /** What the opener knows already. */
      initFutures?: FuturesIndex;
    };
  }
}
