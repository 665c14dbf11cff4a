declare module '@/base/route/params' {
  interface RouteParams {
    /** Type of the balance group, such as `trading_bot`. */
    BalanceGroupPage: { type: string };
  }
}
