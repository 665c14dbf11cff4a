declare module '@/base/route/params' {
  interface RouteParams {
    /** Details of a used trial fund. */
    TrialUsedDetailPage: { requestId: string };
  }
}
