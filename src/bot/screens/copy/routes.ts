declare module '@/base/route/params' {
  interface RouteParams {
    /** Copies a published bot, which has this id and type. */
    CopyBotPage: { hmOrderId: string; hmOrderType: string };
  }
}
