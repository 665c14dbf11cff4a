declare module '@/base/route/params' {
  interface RouteParams {
    /** How one trial fund was used. */
    TrialUsedDetailPage: { requestId: string };
  }
}
