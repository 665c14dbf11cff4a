declare module '@/base/route/params' {
  interface RouteParams {
    /** What the form begins with; `currency` is the coin on one chain. */
    AddressAddPage: { coin?: string; currency?: string; address?: string; memo?: string } | undefined;
  }
}
