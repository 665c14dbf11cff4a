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

/** The one place where data layers find what the app lends them. */
class DataRetriver {
  /** What the app has installed. */
  tradeDependency?: TradeDependency;

  /** Start-up states: "init_done" when the app has finished starting, also for whoever asks later. */
  readonly multi = new ReplaySubject<'init_done'>(1);
  readonly appState = new Subject<AppState>();

  private get lent() {
    if (!this.tradeDependency) throw new Error('The app has not installed its trade dependency yet');
    return this.tradeDependency;
  }

  private readonly logger = {
    d: (tag: string, message: string) => this.log(LogLevel.LEVEL_DEBUG, tag, message),
    i: (tag: string, message: string) => this.log(LogLevel.LEVEL_INFO, tag, message),
    w: (tag: string, message: string) => this.log(LogLevel.LEVEL_WARNING, tag, message),
    e: (tag: string, message: string) => this.log(LogLevel.LEVEL_ERROR, tag, message),
  };

  /** Takes what an area lends beside the app, once the area has started. */
  lend = (members: Partial<TradeDependency>) => {
    Object.assign(this.lent, members);
  };

  getRunTimeHost = () => this.lent.getRunTimeHost();
  getAccessToken = () => this.lent.getAccessToken();
  getTradingToken = () => this.lent.getTradingToken();
  getUserId = () => this.tradeDependency?.getUserId() ?? of(undefined);
  registerUserId = () => this.lent.registerUserId();
  getApiKeyCloudId = (key: string) => this.lent.getApiKeyCloudId(key);
  getIsChina = () => this.lent.getIsChina();
  getMarketSymbol = (market: string) => this.tradeDependency?.getMarketSymbol?.(market) ?? [];
  getSymbolInfo = (symbol: string) => this.tradeDependency?.getSymbolInfo?.(symbol);
  getTickerWsStream = () => this.tradeDependency?.getTickerWsStream?.() ?? EMPTY;
  getLocale = () => this.lent.getLocale();
  usePageActive = () => this.tradeDependency?.usePageActive?.() ?? true;
  calcEnvData = (bzDataType: number) => this.lent.calcEnvData(bzDataType);
  calcEnvSign = (text: string) => this.lent.calcEnvSign(text);
  getProductType = () => this.lent.getProductType();
  getLocalStorage = () => instanceLocalStorage;
  getLocalStorageV2 = () => instanceLocalStorageV2;
  report = reportMeasurement;
  dataReport = channels.reportEvent;
  log = (level: LogLevel, tag: string, message: string) => this.tradeDependency?.log(level, tag, message);
  /** The same, with the level as a name. */
  getLogger = () => this.logger;
  localizeError = (error: ErrorRecord) => this.tradeDependency?.localizeError(error) ?? error;
}

const holder = new DataRetriver();

export const getTradeDependencyInstance = () => holder;

/** Whether anybody sees the page that a view belongs to. */
export const useIsSeen = () => holder.usePageActive();
