declare module '@/base/route/params' {
  interface RouteParams {
    /** Transactions of a coin in the spot account. */
    SpotCoinJournalPage: {
      coin: string;
      /** Displayed name of the coin. Default: its name in the catalogue. */
      displayCoin?: string;
      /** Initial filter: transaction types, separated by commas. */
      initType?: string;
    };
    /** The user's corrections of a coin's average cost. */
    SpotCoinPriceChangePage: { coin: string };
  }
}
