import type { Observable } from 'rxjs';
import { enableWS3Channel } from './version3/enableWS3Channel';

/** What live prices need of the app beyond what every data layer does. Whatever is missing has a sound default. */
export interface QuotationDependency {
  /** Whether a channel, by its name on the wire, is carried by the version-3 socket. */
  enableWS3Channel?: (channel: string) => boolean;
  /** The "User-Agent" header of the sockets. */
  getUserAgent?: () => string | undefined;
  getLocaleForWS?: () => string | undefined;
  /** Describes the current network in reports. */
  getNetworkInformation?: () => string;
  /** The offset from UTC in which a day's price change is counted; nothing while the 24-hour change is shown. */
  getTickerTimeZone?: () => number | undefined;
  /** Nothing when no time zone is chosen, 0 for UTC, any other value for the phone's own. */
  getTickerTimeZone$?: () => Observable<number | null | undefined>;
  /** Every pair of the catalogue. */
  getAllSymbols?: () => Observable<{ allSymbols: readonly { base: string; quote: string }[] }>;
  /** Which A/B switches are on. */
  getABTestConfig?: () => Record<string, boolean> | undefined;
}

export const quotationDependency: QuotationDependency = { enableWS3Channel };

/** Called once at start; tests call it to lay something else over what is there. */
export const injectQuotationDependency = (lent: QuotationDependency) => {
  Object.assign(quotationDependency, lent);
};
