declare module '@/base/route/params' {
  interface RouteParams {
    SpotCoinJournalPage: {
      coin: string;
      displayCoin?: string;
      /** Initial filter: transaction types, separated by commas. */
      initType?: string;
    };
    SpotCoinPriceChangePage: { coin: string };
  }
}
