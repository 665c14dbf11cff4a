declare module '@/base/route/params' {
  interface RouteParams {
    /** One-click positions, open or ended. The page reads what has become of it. */
    SimpleFutureDetail: { orderId: string };
  }
}
