declare module '@/base/route/params' {
  interface RouteParams {
    /** List of coins. Calls `changeCoin` with the selected one, or opens its deposit address if there is no callback. */
    Deposit: { changeCoin?: (coinName: string) => void } | undefined;
    DepositInfoDisplayPage: { currentCoinName: string };
  }
}
