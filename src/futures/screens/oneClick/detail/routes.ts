declare module '@/base/route/params' {
  interface RouteParams {
    /** Details of a one-click position, open or ended. */
    SimpleFutureDetail: { orderId: string };
  }
}
