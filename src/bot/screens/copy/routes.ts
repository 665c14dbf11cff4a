declare module '@/base/route/params' {
  interface RouteParams {
    CopyBotPage: { hmOrderId: string; hmOrderType: string };
  }
}
