import type { CreateBotParams } from '@/bot/create/createParams';
import type { RiskLessQuery } from '@/bot/create/preset/riskLessActivity';
import type { RankPeriod } from '@/bot/published/rankings/recentRanking';
import type { Bonus } from '@/rewards/bonuses/bonuses';

/** Grid whose settings are used. */
interface RankedGrid {
  hmOrderId: string;
  hmOrderType: string;
  /** Page that opened this one, for analytics. */
  from?: string;
  /** Return in the ranking that linked here, as a fraction, and its period. */
  rota?: number;
  rota_period?: RankPeriod;
}

declare module '@/base/route/params' {
  interface RouteParams {
    CreateBotDetails: CreateBotParams;
    /** `G4F…`: futures grids that are paid for by a bonus. Without `bonusInfo`, the page loads the user's bonuses. */
    G4FBonusAiCreateOrder: { bonusInfo?: Bonus } | undefined;
    G4FBonusFollowOrder: { hmOrderId: string; hmOrderType: string };
    /** A preset futures grid or hedge of a campaign. */
    RiskLessActivityPage: RiskLessQuery | undefined;
    /** Address of the campaign page. */
    GridV4FuturesBonusTaskPage: { url: string };
    /** For spot grids. The next one is for futures grids. */
    GridRatioRankGridV4Page: RankedGrid;
    GridRatioRankCreatePage: RankedGrid;
  }
}
