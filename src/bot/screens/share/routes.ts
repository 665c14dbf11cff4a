declare module '@/base/route/params' {
  interface RouteParams {
    /** Id from the shared link. */
    SharedBot: { shareId: string };
  }
}
