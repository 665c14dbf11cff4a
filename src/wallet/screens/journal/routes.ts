declare module '@/base/route/params' {
  interface RouteParams {
    SpotCoinJournalPage: {
      coin: string;
      displayCoin?: string;
      /** The kinds of business to begin with, joined by commas. */
      initType?: string;
    };
    SpotCoinPriceChangePage: { coin: string };
  }
}
