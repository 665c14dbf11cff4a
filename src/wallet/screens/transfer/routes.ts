declare module '@/base/route/params' {
  interface RouteParams {
    /** The coin to begin with, and whether the user is on the way to something: the transfer then leads back there. */
    FutureAccountCoinTransfer: { coin?: string; isOnTheWay?: boolean } | undefined;
  }
}
