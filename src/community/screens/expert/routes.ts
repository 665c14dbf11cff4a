declare module '@/base/route/params' {
  interface RouteParams {
    KolPage: { kolUserId: string };
  }
}
