export type InvestTabType = 'Overview' | 'MyInvitees' | 'Rules';

declare module '@/base/route/params' {
  interface RouteParams {
    InvitedRebatePage: { tab?: InvestTabType } | undefined;
  }
}
