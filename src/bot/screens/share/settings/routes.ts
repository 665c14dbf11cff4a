interface Address {
  orderId?: string;
  orderType?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    GridOrderShareSettings: Address & {
      /** Overrides the page title. */
      pageTitle?: string;
      /** How the bot itself was copied, if it is a copy. */
      copyType?: string;
      /** Offers a QR code of the link. */
      qrVisible?: boolean;
    };
    /** The same page for one-click positions. */
    SFOrderShareSettings: Address;
    /** Users who invested through the link of a futures grid. */
    GridFuturesLockedOrderShareHistory: Address;
    /** Publishes a bot with a post. */
    ShareToHomeFind: Address;
  }
}
