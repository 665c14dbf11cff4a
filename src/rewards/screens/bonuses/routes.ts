declare module '@/base/route/params' {
  interface RouteParams {
    /** Without an id it shows what the user has. */
    GridV4FuturesBonusDetailsPage: { bonus_id?: string } | undefined;
  }
}
