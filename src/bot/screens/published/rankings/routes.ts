import type { MarketChoice } from '@/bot/published/rankings/rankings';

/** By these places, other pages open a ranking. */
export const TradeBotRankType = { RatioRank: 0, MarketRank: 1, HotOrderRank: 2, Watched: 3 } as const;

declare module '@/base/route/params' {
  interface RouteParams {
    BotRankPage:
      | {
          screen?: (typeof TradeBotRankType)[keyof typeof TradeBotRankType];
          /** Which markets are ranked first. */
          params?: Partial<MarketChoice>;
        }
      | undefined;
  }
}
