import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

declare module '@/base/route/params' {
  interface RouteParams {
    CoinMarket: {
      symbol: ExchangeSymbol;
      /** The pair's key, which stands in the address: a page that is loaded again has nothing else. */
      pair?: string;
    };
    /** A pair's chart alone, lying on its side. */
    MarketLandscapePage: { symbol: ExchangeSymbol; pair: string };
    /** As notifications send it. */
    CoinMarketPushPage: {
      base: string;
      quote: string;
      notificationType?: string;
      mergeTime?: string;
      multiplier?: string;
      type?: string;
    };
    CombinedMarket: {
      /** Two coins: the price of the first is counted in the second. */
      symbol: { base: string; quote: string };
      /** "create" straight after the coins were chosen. */
      from?: string;
      /** Both coins, for the address. */
      pair?: string;
    };
  }
}
