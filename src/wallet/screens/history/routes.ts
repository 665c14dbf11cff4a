declare module '@/base/route/params' {
  interface RouteParams {
    /** History of deposits, withdrawals, conversions and red packets. `type`: the initial list. */
    dwHistory: { type?: 'deposit' | 'withdraw' | 'conversion' | 'red_packet' } | undefined;
  }
}
