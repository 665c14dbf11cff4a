import { EMPTY, of, ReplaySubject, Subject } from 'rxjs';
import { LogLevel } from '@/network/log/LogLevel';
import { channels } from '@/network/report/channels';
import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { instanceLocalStorage, instanceLocalStorageV2 } from './localStorages';
import { reportMeasurement } from './reportMeasurement';
import type { TradeDependency } from './TradeDependency';

export enum AppState {
  enterToForeground = 'enterToForeground',
  backToBackground = 'backToBackground',
}

/**
 * What the network layer needs from the app, such as tokens, the user's id and the language. That layer must not import the app's
 * code, so the app installs these functions here at its start, and requests call them through `getTradeDependencyInstance`.
 */
class DataRetriver {
  /** Set by the app at start. */
  tradeDependency?: TradeDependency;

  /** Emits "init_done" after start-up, also to later subscribers. */
  readonly multi = new ReplaySubject<'init_done'>(1);
  readonly appState = new Subject<AppState>();

  private get dependency() {
    if (!this.tradeDependency) throw new Error('The app has not installed its trade dependency yet');
    return this.tradeDependency;
  }

  private readonly logger = {
    d: (tag: string, message: string) => this.log(LogLevel.LEVEL_DEBUG, tag, message),
    i: (tag: string, message: string) => this.log(LogLevel.LEVEL_INFO, tag, message),
    w: (tag: string, message: string) => this.log(LogLevel.LEVEL_WARNING, tag, message),
    e: (tag: string, message: string) => this.log(LogLevel.LEVEL_ERROR, tag, message),
  };

  /** Adds functions of an area after it has started. */
  addDependencies = (members: Partial<TradeDependency>) => {
    Object.assign(this.dependency, members);
  };

  // `TradeDependency` describes these functions. Those with a default can be called before the app, or the area that provides
  // them, has started.
  getRunTimeHost = () => this.dependency.getRunTimeHost();
  getAccessToken = () => this.dependency.getAccessToken();
  getTradingToken = () => this.dependency.getTradingToken();
  getUserId = () => this.tradeDependency?.getUserId() ?? of(undefined);
  getUserSecret = () => this.tradeDependency?.getUserSecret() ?? of(undefined);
  registerUserId = () => this.dependency.registerUserId();
  getApiKeyCloudId = (key: string) => this.dependency.getApiKeyCloudId(key);
  getIsChina = () => this.dependency.getIsChina();
  getMarketSymbol = (market: string) => this.tradeDependency?.getMarketSymbol?.(market) ?? [];
  getSymbolInfo = (symbol: string) => this.tradeDependency?.getSymbolInfo?.(symbol);
  getTickerWsStream = () => this.tradeDependency?.getTickerWsStream?.() ?? EMPTY;
  getLocale = () => this.dependency.getLocale();
  usePageActive = () => this.tradeDependency?.usePageActive?.() ?? true;
  calcEnvData = (bzDataType: number) => this.dependency.calcEnvData(bzDataType);
  calcEnvSign = (text: string) => this.dependency.calcEnvSign(text);
  getProductType = () => this.dependency.getProductType();
  /** Asynchronous access to the same storage as `getLocalStorageV2`, which is synchronous. */
  getLocalStorage = () => instanceLocalStorage;
  getLocalStorageV2 = () => instanceLocalStorageV2;
  /** Reports measurements of the trading code; `dataReport` sends other analytics events. */
  report = reportMeasurement;
  dataReport = channels.reportEvent;
  log = (level: LogLevel, tag: string, message: string) => this.tradeDependency?.log(level, tag, message);
  /** Same as `log`, with one method per level. */
  getLogger = () => this.logger;
  localizeError = (error: ErrorRecord) => this.tradeDependency?.localizeError(error) ?? error;
}

const holder = new DataRetriver();

export const getTradeDependencyInstance = () => holder;

/** Whether the page of the calling component is visible. */
export const usePageVisibility = () => holder.usePageActive();
