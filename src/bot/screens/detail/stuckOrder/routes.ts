declare module '@/base/route/params' {
  interface RouteParams {
    GridOrderStuckReportPage: {
      orderId: string;
      /** Called after the report was sent. */
      onGoBack?: () => void;
    };
  }
}
