declare module '@/base/route/params' {
  interface RouteParams {
    /** Profile of an expert, or "key opinion leader". */
    KolPage: { kolUserId: string };
  }
}
