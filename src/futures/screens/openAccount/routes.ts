declare module '@/base/route/params' {
  interface RouteParams {
    /** `isOnTheWay`: the previous page has an order that needs the account. */
    CreateUnifiedPage: { isOnTheWay?: boolean } | undefined;
  }
}
