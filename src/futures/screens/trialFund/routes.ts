declare module '@/base/route/params' {
  interface RouteParams {
    /** Shows how a trial fund was used. `requestId`: the `request_id` of its record. */
    TrialUsedDetailPage: { requestId: string };
  }
}
