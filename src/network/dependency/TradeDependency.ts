import type { Observable } from 'rxjs';
import type { PRODUCT_TYPE } from '@/network/edition/edition';
import type { HostTable } from '@/network/host/hostTable';
import type { LogLevel } from '@/network/log/LogLevel';
import type { ErrorRecord } from '@/network/request/ErrorRecord';

/** Who signs a request: the tokens of the signed-in user and the secrets that go with them. */
export interface TradingToken {
  /** The account session's access token. */
  awsToken?: string;
  /** The spot token, of the bot account. */
  tradingToken?: string;
  swapToken?: string;
  traderToken?: string;
  apiSecret?: string;
  traderApiSecret?: string;
  swapApiSecret?: string;
}

export interface RiskRule {
  /** The kind of device risk data that the request carries; none when absent. */
  bzDataType?: number;
  needRiskSignature?: boolean;
  /** Seconds within which one address gets risk data once. */
  interval?: number;
}

/** A tradable pair, as far as layers that know no market read it. */
interface KnownSymbol {
  base: string;
  quote: string;
  baseDisplay: string;
}

/** The latest prices of the own spot market. */
interface KnownTickers {
  get: (symbol: string) => { latest: number } | undefined;
}

/** What the data layers need of the app, so that they know nothing of it. The app installs it at start. */
export interface TradeDependency {
  getRunTimeHost: () => HostTable;
  getAccessToken: () => Observable<string | undefined>;
  /** Asks for another access token: a service has refused one that has not expired. It fails once the sign-in is over. */
  renewAccessToken?: () => Observable<string | undefined>;
  getTradingToken: () => Observable<TradingToken | undefined>;
  /** Told of tokens that the services refuse as expired: the next ones must be new. */
  renewTradingToken?: (refused: TradingToken) => void;
  /** The signed-in user, as soon as that is known; nothing for a guest. */
  getUserId: () => Observable<string | undefined>;
  /** The signed-in user, and then each other one. */
  registerUserId: () => Observable<string | undefined>;
  /** Under which id the servers keep a trading key. */
  getApiKeyCloudId: (key: string) => Observable<string | undefined>;
  /** The user is in mainland China. */
  getIsChina: () => boolean;
  /** The language of the app. */
  getLocale: () => string;
  /** The device risk data of a kind, as the text that travels as "bzdata". */
  calcEnvData: (bzDataType: number) => Observable<string>;
  /** The environment's signature of a text, for the header "X-Signature". */
  calcEnvSign: (text: string) => Observable<string>;
  /** Which edition of the app the servers talk to. */
  getProductType: () => PRODUCT_TYPE;
  log: (level: LogLevel, tag: string, message: string) => void;
  /** The error with its message in the user's language, where the code has one. */
  localizeError: (error: ErrorRecord) => ErrorRecord;
  /** Brings our words for refusals where they are still to come, and where this one needs them. */
  loadRefusalTexts?: (error: unknown) => Promise<void> | undefined;
  /** The pairs of a market, once market data has started. */
  getMarketSymbol?: (market: string) => readonly KnownSymbol[];
  /** A pair by its key, as "BTC/USDT". */
  getSymbolInfo?: (symbol: string) => KnownSymbol | undefined;
  getTickerWsStream?: () => Observable<KnownTickers>;
  getRequestRiskControlConfigRule?: (url: string, method: string) => RiskRule | undefined;
  /** Whether the page that a view belongs to can be seen. */
  usePageActive?: () => boolean;
  /** Writes a log line for the start and the end of each request. */
  requestLogEnable?: boolean;
}
