import type { CreateBotParams } from '@/bot/create/createParams';
import type { RiskLessAsked } from '@/bot/create/readyMade/riskLessActivity';
import type { RankPeriod } from '@/bot/published/rankings/recentRanking';
import type { Bonus } from '@/rewards/bonuses/bonuses';

/** Whose grid is started as it stands. */
interface RankedGrid {
  hmOrderId: string;
  hmOrderType: string;
  /** The page that has opened this one. */
  from?: string;
  /** What it has gained in the period of the ranking that has led here. */
  rota?: number;
  rota_period?: RankPeriod;
}

declare module '@/base/route/params' {
  interface RouteParams {
    CreateBotDetails: CreateBotParams;
    /** Without a bonus, the page finds the user's own. */
    G4FBonusAiCreateOrder: { bonusInfo?: Bonus } | undefined;
    G4FBonusFollowOrder: { hmOrderId: string; hmOrderType: string };
    RiskLessActivityPage: RiskLessAsked | undefined;
    /** The address of a campaign's page. */
    GridV4FuturesBonusTaskPage: { url: string };
    GridRatioRankGridV4Page: RankedGrid;
    GridRatioRankCreatePage: RankedGrid;
  }
}
