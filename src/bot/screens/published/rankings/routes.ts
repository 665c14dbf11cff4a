import type { MarketChoice } from '@/bot/published/rankings/rankings';

/** Tab indexes of the ranking page: bots by return, by market, by number of copies, and the user's watchlist. */
export const TradeBotRankType = { RatioRank: 0, MarketRank: 1, HotOrderRank: 2, Watched: 3 } as const;

declare module '@/base/route/params' {
  interface RouteParams {
    BotRankPage:
      | {
          screen?: (typeof TradeBotRankType)[keyof typeof TradeBotRankType];
          /** Initial filter of the market ranking. */
          params?: Partial<MarketChoice>;
        }
      | undefined;
  }
}
