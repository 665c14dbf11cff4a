import type { Bonus } from '@/rewards/bonuses/bonuses';

declare module '@/base/route/params' {
  interface RouteParams {
    /**
     * `bonusInfo`: the bonuses to show; by default the user's for one-click positions. `isCopy`: a form has opened the page to
     * select a bonus, and "use" returns there. At present, no form does so.
     */
    SFBonusListPage: { bonusInfo?: Bonus[]; isCopy?: boolean } | undefined;
  }
}
