declare module '@/base/route/params' {
  interface RouteParams {
    /** The coin to begin with. */
    FutureAccountCoinTransfer: { coin?: string } | undefined;
  }
}
