declare module '@/base/route/params' {
  interface RouteParams {
    /** Without an id, the page shows the user's bonuses. */
    GridV4FuturesBonusDetailsPage: { bonus_id?: string } | undefined;
  }
}
