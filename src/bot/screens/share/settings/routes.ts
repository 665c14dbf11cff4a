interface Address {
  orderId?: string;
  orderType?: string;
}
interface SettingsAddress extends Address {
  /** Set if the bot is itself a copy, such as "copy_trade". Copies can't be published with a post. */
  copyType?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** Sharing settings of a bot, with its link and the owner's profit share. */
    GridOrderShareSettings: SettingsAddress & {
      /** Overrides the page title. */
      pageTitle?: string;
      /** Offers a QR code of the link. */
      qrVisible?: boolean;
    };
    /** Sharing settings of a one-click position, on the same page as those of bots. */
    SFOrderShareSettings: SettingsAddress;
    /** Users who invested through the link of a futures grid. */
    GridFuturesLockedOrderShareHistory: Address;
    /** Publishes a bot with a post. */
    ShareToHomeFind: Address;
  }
}
