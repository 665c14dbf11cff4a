declare module '@/base/route/params' {
  interface RouteParams {
    /** Purpose of the address. */
    FiatAddressPage: { owner: 'card' | 'bank' };
    BankTransferDetail: { company: string };
  }
}
