declare module '@/base/route/params' {
  interface RouteParams {
    /** Form to report to support that a bot is stuck. */
    GridOrderStuckReportPage: {
      orderId: string;
      /** Called after the report was sent. */
      onGoBack?: () => void;
    };
  }
}
