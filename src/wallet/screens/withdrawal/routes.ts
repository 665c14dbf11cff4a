declare module '@/base/route/params' {
  interface RouteParams {
    withdraw:
      | {
          coin?: string;
          /** The coin on its chain: "USDT_TRC20". */
          currency?: string;
          /** Only pages of the app hand in where coins go, never a link. */
          targetAddress?: string;
          memo?: string;
          /** They go to another user, who is yet to be named. */
          isToUser?: boolean;
          /** The on-chain wallet asks for coins. */
          isFromTrelm?: boolean;
        }
      | undefined;
  }
}
