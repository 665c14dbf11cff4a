declare module '@/base/route/params' {
  interface RouteParams {
    /** Coin to buy. */
    QuickBuyCrypto: { coin?: string } | undefined;
    QuickBuyCryptoChooseCard: {
      amount: string;
      currency: string;
      targetAmount: string;
      targetCurrency: string;
      rate: string;
      selectedCardId?: string;
      /** The user has typed `targetAmount`, from which `amount` was calculated. */
      isInCoins?: boolean;
    };
    /** Initial list; by default the open orders. */
    QuickBuyCryptoOrders: { list?: 'all' } | undefined;
    /** Id of the order, or `isUnknown` after a lost response. */
    QuickBuyCryptoResult: { orderId: string } | { isUnknown: true };
  }
}
