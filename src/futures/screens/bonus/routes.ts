import type { Bonus } from '@/rewards/bonuses/bonuses';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `bonusInfo` are the bonuses to show; without them all of the user's are. */
    SFBonusListPage: { bonusInfo?: Bonus[]; isCopy?: boolean } | undefined;
  }
}
