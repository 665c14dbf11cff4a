declare module '@/base/route/params' {
  interface RouteParams {
    /** Purpose of the address. */
    FiatAddressPage: { owner: 'card' | 'bank' };
    /** `company`: the payment company that receives the transfer. */
    BankTransferDetail: { company: string };
  }
}
