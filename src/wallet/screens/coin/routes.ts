declare module '@/base/route/params' {
  interface RouteParams {
    /** Balance, cost and actions of a coin in the spot account. */
    SpotCoinOverView: { coin: string };
    /** Bots, orders and transfers that freeze parts of a coin's balance. */
    FrozenBalancePage: { coin: string };
  }
}
