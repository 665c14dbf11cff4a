declare module '@/base/route/params' {
  interface RouteParams {
    /** Everything of one kind, such as all bots. */
    BalanceGroupPage: { type: string };
  }
}
