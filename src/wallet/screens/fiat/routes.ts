declare module '@/base/route/params' {
  interface RouteParams {
    /** Who wants to know the address. */
    FiatAddressPage: { owner: 'card' | 'bank' };
    BankTransferDetail: { company: string };
  }
}
