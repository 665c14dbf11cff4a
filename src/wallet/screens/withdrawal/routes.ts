declare module '@/base/route/params' {
  interface RouteParams {
    withdraw:
      | {
          coin?: string;
          /** Coin and chain: "USDT_TRC20". */
          currency?: string;
          /** Set by pages of the app only, never by links. */
          targetAddress?: string;
          memo?: string;
          /** Opens an internal transfer, whose recipient is entered on the page. */
          isToUser?: boolean;
          /** Opened from the on-chain wallet, to fund it. */
          isFromTrelm?: boolean;
        }
      | undefined;
  }
}
