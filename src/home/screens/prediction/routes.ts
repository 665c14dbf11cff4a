declare module '@/base/route/params' {
  interface RouteParams {
    /** Prediction markets. `orders`: comma-separated ids of the user's orders, passed by the link that opens the page. */
    FeedUsElectionPage: { orders?: string } | undefined;
  }
}
