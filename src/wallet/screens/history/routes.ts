declare module '@/base/route/params' {
  interface RouteParams {
    /** Initial list. */
    dwHistory: { type?: 'deposit' | 'withdraw' | 'conversion' | 'red_packet' } | undefined;
  }
}
