declare module '@/base/route/params' {
  interface RouteParams {
    /** `orders`: the ids of the user's own, joined by commas. */
    FeedUsElectionPage: { orders?: string } | undefined;
  }
}
