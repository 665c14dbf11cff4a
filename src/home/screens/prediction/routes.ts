declare module '@/base/route/params' {
  interface RouteParams {
    /** `orders`: comma-separated ids of the user's orders. */
    FeedUsElectionPage: { orders?: string } | undefined;
  }
}
