declare module '@/base/route/params' {
  interface RouteParams {
    /** What the account is opened for waits on the page before. */
    CreateUnifiedPage: { isOnTheWay?: boolean } | undefined;
  }
}
