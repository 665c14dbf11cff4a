declare module '@/base/route/params' {
  interface RouteParams {
    withdraw:
      | {
          /** The coin alone, such as "USDT". The page then selects its first open chain. */
          coin?: string;
          /** Coin and chain, such as "USDT_TRC20". Has priority over `coin`. */
          currency?: string;
          /** Set by pages of the app only, never by links. */
          targetAddress?: string;
          memo?: string;
          /** Opens an internal transfer, whose receiver is entered on the page. */
          isToUser?: boolean;
          /** Opened from the on-chain wallet, to fund it. */
          isFromTrelm?: boolean;
        }
      | undefined;
  }
}
