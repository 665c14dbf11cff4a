interface Address {
  orderId?: string;
  orderType?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    GridOrderShareSettings: Address & {
      /** What the page is called. */
      pageTitle?: string;
      /** How the bot itself was copied. */
      copyType?: string;
      /** Whether its link is shown as a code, too. */
      qrVisible?: boolean;
    };
    /** The same for positions that were opened with one click. */
    SFOrderShareSettings: Address;
    GridFuturesLockedOrderShareHistory: Address;
    ShareToHomeFind: Address;
  }
}
