import type { Bonus } from '@/rewards/bonuses/bonuses';

declare module '@/base/route/params' {
  interface RouteParams {
    /** `bonusInfo` are the bonuses to show; by default all of the user's. */
    SFBonusListPage: { bonusInfo?: Bonus[]; isCopy?: boolean } | undefined;
  }
}
