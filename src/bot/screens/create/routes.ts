import type { Bonus } from '@/futures/trialFund/bonuses';
import type { RiskLessAsked } from '@/bot/create/bonus/riskLessActivity';
import type { CreateBotParams } from '@/bot/create/createParams';

declare module '@/base/route/params' {
  interface RouteParams {
    CreateBotDetails: CreateBotParams;
    /** Without a bonus, the page finds the user's own. */
    G4FBonusAiCreateOrder: { bonusInfo?: Bonus } | undefined;
    RiskLessActivityPage: RiskLessAsked | undefined;
  }
}
