declare module '@/base/route/params' {
  interface RouteParams {
    /** Page for opening a futures account. `isOnTheWay`: the previous page has an order that needs it, so Back leads there. */
    CreateUnifiedPage: { isOnTheWay?: boolean } | undefined;
  }
}
