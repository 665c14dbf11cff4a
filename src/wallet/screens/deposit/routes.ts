declare module '@/base/route/params' {
  interface RouteParams {
    /** Chooses a coin: for its deposit page, or for the one that has opened the list to show another coin. */
    Deposit: { changeCoin?: (coinName: string) => void } | undefined;
    DepositInfoDisplayPage: { currentCoinName: string };
  }
}
