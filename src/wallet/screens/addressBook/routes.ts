declare module '@/base/route/params' {
  interface RouteParams {
    /** Initial values of the form; `currency` includes the chain: "USDT_TRC20". */
    AddressAddPage:
      | { coin?: string; currency?: string; address?: string; memo?: string; isTrusted?: boolean }
      | undefined;
  }
}
