import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

declare module '@/base/route/params' {
  interface RouteParams {
    CoinMarket: {
      symbol: ExchangeSymbol;
      /** Key of the pair in the address. After a reload, pages get only this: `useParams` returns `symbol` as undefined. */
      pair?: string;
    };
    /** Chart of a pair in landscape orientation. */
    MarketLandscapePage: { symbol: ExchangeSymbol; pair: string };
    /** Opened by notifications. */
    CoinMarketPushPage: {
      base: string;
      quote: string;
      /** "remind" for price alerts. */
      notificationType?: string;
      /** The other parameters are about a merge or split of the coin: see `MergeInfo`. */
      mergeTime?: string;
      multiplier?: string;
      type?: string;
    };
    CombinedMarket: {
      /** Coins, not a traded pair: the chart shows the price of `base` in `quote`. */
      symbol: { base: string; quote: string };
      /** "create" right after the user has selected the coins. */
      from?: string;
      /** Both coins in the address, such as "ETH/BTC". */
      pair?: string;
    };
  }
}
