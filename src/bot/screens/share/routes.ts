declare module '@/base/route/params' {
  interface RouteParams {
    /** The id in the link that somebody has shared. */
    SharedBot: { shareId: string };
  }
}
