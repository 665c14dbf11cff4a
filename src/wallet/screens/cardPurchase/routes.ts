declare module '@/base/route/params' {
  interface RouteParams {
    /** The coin to buy. */
    QuickBuyCrypto: { coin?: string } | undefined;
    QuickBuyCryptoChooseCard: {
      amount: string;
      currency: string;
      targetAmount: string;
      targetCurrency: string;
      rate: string;
      selectedCardId?: string;
      /** The user has typed `targetAmount`, and `amount` is what it costs. */
      isInCoins?: boolean;
    };
    /** The list that is open at first. */
    QuickBuyCryptoOrders: { list?: 'all' } | undefined;
    /** The payment's order, or that no answer has come. */
    QuickBuyCryptoResult: { orderId: string } | { isUnknown: true };
  }
}
