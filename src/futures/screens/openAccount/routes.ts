declare module '@/base/route/params' {
  interface RouteParams {
    /**
     * Page for opening a futures account. `hasPendingOrder`: the previous page has an order that needs it, so Back leads there.
     * `isPaidFromSpot`: a transfer to the new account would take away the money for that order.
     */
    CreateUnifiedPage: { hasPendingOrder?: boolean; isPaidFromSpot?: boolean } | undefined;
  }
}
