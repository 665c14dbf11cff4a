declare module '@/base/route/params' {
  interface RouteParams {
    /** The list to begin with. */
    dwHistory: { type?: 'deposit' | 'withdraw' | 'conversion' | 'red_packet' } | undefined;
  }
}
