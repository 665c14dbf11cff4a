declare module '@/base/route/params' {
  interface RouteParams {
    SpotCoinOverView: { coin: string };
    FrozenBalancePage: { coin: string };
  }
}
