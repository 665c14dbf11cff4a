declare module '@/base/route/params' {
  interface RouteParams {
    /** Coin to buy. */
    QuickBuyCrypto: { coin?: string } | undefined;
    QuickBuyCryptoChooseCard: {
      /** Payment in `currency`, the user's fiat currency. */
      amount: string;
      currency: string;
      /** Estimated quantity of the coin `targetCurrency`. */
      targetAmount: string;
      targetCurrency: string;
      /** Price of a coin in `currency`. */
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
