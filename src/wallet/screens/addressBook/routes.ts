declare module '@/base/route/params' {
  interface RouteParams {
    /** The coin to begin with. */
    AddressAddPage: { coin?: string } | undefined;
  }
}
