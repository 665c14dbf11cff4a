/** Tabs of the referral page. */
export type InvestTabType = 'Overview' | 'MyInvitees' | 'Rules';

declare module '@/base/route/params' {
  interface RouteParams {
    /** The user's referrals and rebates. `tab`: the one to show first. */
    InvitedRebatePage: { tab?: InvestTabType } | undefined;
  }
}
