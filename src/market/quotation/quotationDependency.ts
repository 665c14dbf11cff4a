import type { Observable } from 'rxjs';
import { enableWS3Channel } from './version3/enableWS3Channel';

/** Functions that the app provides for live prices. All are optional: callers do without those that are missing. */
export interface QuotationDependency {
  /** Whether a channel uses the version 3 socket. */
  enableWS3Channel?: (channel: string) => boolean;
  /** "User-Agent" header of the sockets. */
  getUserAgent?: () => string | undefined;
  /** Language in which the server sends data to this user. */
  getLocaleForWS?: () => string | undefined;
  /** Describes the current network, for reports. */
  getNetworkInformation?: () => string;
  /** UTC offset, in seconds, that defines the day for price changes. Undefined if 24-hour changes are shown. */
  getTickerTimeZone?: () => number | undefined;
  /** Emits a code, not an offset: 0 for UTC, another number for the device's time zone, null or undefined for 24-hour changes. */
  getTickerTimeZone$?: () => Observable<number | null | undefined>;
  /** All pairs of the catalogue. */
  getAllSymbols?: () => Observable<{ allSymbols: readonly { base: string; quote: string }[] }>;
  /** Enabled A/B test switches. */
  getABTestConfig?: () => Record<string, boolean> | undefined;
}

export const quotationDependency: QuotationDependency = { enableWS3Channel };

/** Called once at startup. Tests call it to override single functions. */
export const injectQuotationDependency = (dependencies: QuotationDependency) => {
  Object.assign(quotationDependency, dependencies);
};
