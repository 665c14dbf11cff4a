import type { Observable } from 'rxjs';
import type { LogLevel } from '../log/LogLevel';
import type { PRODUCT_TYPE } from '../edition/edition';
import type { HostTable } from '../host/hostTable';
import type { ErrorRecord } from '../request/ErrorRecord';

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

/** What the data layers need of the app, so that they know nothing of it. The app installs it at start. */
export interface TradeDependency {
  getRunTimeHost: () => HostTable;
  getAccessToken: () => Observable<string | undefined>;
  getTradingToken: () => Observable<TradingToken | undefined>;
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
  getRequestRiskControlConfigRule?: (url: string, method: string) => RiskRule | undefined;
  /** Writes a log line for the start and the end of each request. */
  requestLogEnable?: boolean;
}
