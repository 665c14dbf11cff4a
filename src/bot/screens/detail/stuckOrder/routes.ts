declare module '@/base/route/params' {
  interface RouteParams {
    GridOrderStuckReportPage: {
      orderId: string;
      /** Called once support has been told. */
      onGoBack?: () => void;
    };
  }
}
