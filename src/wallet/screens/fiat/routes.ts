declare module '@/base/route/params' {
  interface RouteParams {
    /** `card`: billing address of a payment card. `bank`: address that bank transfers require. */
    FiatAddressPage: { owner: 'card' | 'bank' };
    /** `company`: the payment company that receives the transfer. */
    BankTransferDetail: { company: string };
  }
}
