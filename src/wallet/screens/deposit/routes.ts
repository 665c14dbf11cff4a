declare module '@/base/route/params' {
  interface RouteParams {
    /** Without `changeCoin`, the selected coin opens its deposit page. */
    Deposit: { changeCoin?: (coinName: string) => void } | undefined;
    DepositInfoDisplayPage: { currentCoinName: string };
  }
}
