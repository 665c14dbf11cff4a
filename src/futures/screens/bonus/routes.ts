import type { FuturesBonus } from '../../trialFund/useBonus';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `bonusInfo` are the bonuses to show; without them all of the user's are. */
    SFBonusListPage: { bonusInfo?: FuturesBonus[]; isCopy?: boolean } | undefined;
  }
}
