import type { Observable } from 'rxjs';
import type { PRODUCT_TYPE } from '@/network/edition/edition';
import type { HostTable } from '@/network/host/hostTable';
import type { LogLevel } from '@/network/log/LogLevel';
import type { ErrorRecord } from '@/network/request/ErrorRecord';

/** Tokens of the signed-in user, and the secrets that sign requests with them. */
export interface TradingTokens {
  /** Access token of the session. */
  awsToken?: string;
  /** Token of the spot account, which bots use, too. */
  tradingToken?: string;
  /** Only sent together with all other tokens; see `AuthType.FullToken`. */
  swapToken?: string;
  /** Token of the futures account. */
  traderToken?: string;
  /** Signs requests, except those that only use `traderToken`: `traderApiSecret` signs them. */
  apiSecret?: string;
  traderApiSecret?: string;
  /** Issued with `swapToken`, but signs no requests. */
  swapApiSecret?: string;
}

/** Device data and signature that a request needs for the server's risk checks. */
export interface RiskRule {
  /** Type of the device data that is sent. Undefined for none. */
  bzDataType?: number;
  needRiskSignature?: boolean;
  /** Minimum number of seconds between two requests of a URL with risk data. */
  interval?: number;
}

/** The part of a pair that this layer needs. */
interface KnownSymbol {
  base: string;
  quote: string;
  baseDisplay: string;
}

/** Latest prices of the exchange's own spot market. */
interface KnownTickers {
  /** `symbol`: "BTC/USDT". */
  get: (symbol: string) => { latest: number } | undefined;
}

/**
 * Functions that the app provides, so that the network layer doesn't depend on it. `installDependency` sets them at start, except
 * those of areas, which follow with `addDependencies`.
 */
export interface TradeDependency {
  getRunTimeHost: () => HostTable;
  getAccessToken: () => Observable<string | undefined>;
  /** Requests a new access token after a valid one was rejected. Fails if the session has ended. */
  renewAccessToken?: () => Observable<string | undefined>;
  getTradingToken: () => Observable<TradingTokens | undefined>;
  /** Called with tokens that were rejected as expired. The next ones must be new. */
  discardTradingTokens?: (rejected: TradingTokens) => void;
  /** Emits the id of the signed-in user once it is known. Undefined for guests. */
  getUserId: () => Observable<string | undefined>;
  /** Emits the id of the signed-in user, and each later change. */
  registerUserId: () => Observable<string | undefined>;
  /** Emits a text that the servers only return to the signed-in user, and that never changes. Undefined for guests. */
  getUserSecret: () => Observable<string | undefined>;
  /** Emits the server's id of the user's trading key. The app stores a single one, so `key` has no effect. */
  getApiKeyCloudId: (key: string) => Observable<string | undefined>;
  /** Whether the user is in mainland China. */
  getIsChina: () => boolean;
  /** Language of the app. */
  getLocale: () => string;
  /** Device data for risk checks, as the text to send as "bzdata". */
  calcEnvData: (bzDataType: number) => Observable<string>;
  /** Signature of a text for the header "X-Signature". */
  calcEnvSign: (text: string) => Observable<string>;
  /** Edition of the app. */
  getProductType: () => PRODUCT_TYPE;
  log: (level: LogLevel, tag: string, message: string) => void;
  /** Replaces the message of an error by one in the user's language, if its code has one. */
  localizeError: (error: ErrorRecord) => ErrorRecord;
  /** Loads the texts of server errors if they are needed for this one, and haven't loaded yet. */
  loadRejectionTexts?: (error: unknown) => Promise<void> | undefined;
  /** Pairs of the exchange `market`, such as "velkor.v2"; none for other exchanges. Available once market data has started. */
  getMarketSymbol?: (market: string) => readonly KnownSymbol[];
  /** `symbol`: "BTC/USDT". */
  getSymbolInfo?: (symbol: string) => KnownSymbol | undefined;
  getTickerWsStream?: () => Observable<KnownTickers>;
  getRequestRiskControlConfigRule?: (url: string, method: string) => RiskRule | undefined;
  /** Whether the page of the calling component is visible. */
  usePageActive?: () => boolean;
  /** Logs start and end of each request. */
  requestLogEnable?: boolean;
}
