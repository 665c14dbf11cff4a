import type { Bonus } from '@/rewards/bonuses/bonuses';

declare module '@/base/route/params' {
  interface RouteParams {
    /**
     * `bonusInfo` are the bonuses to show; by default all of the user's. `isCopy`: a form that can be paid with one has opened
     * the page.
     */
    SFBonusListPage: { bonusInfo?: Bonus[]; isCopy?: boolean } | undefined;
  }
}
