import { catchError, map, type Observable, of, Subject } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AssetAPIImpl } from '../account/assetApi';
import * as botActions from '../bots/botActions';
import { queryBotOrderCountV2 } from '../bots/botCounts';
import * as botLists from '../bots/botLists';
import * as botQuestions from '../bots/botQuestions';
import * as botRecords from '../bots/botRecords';
import * as creation from '../bots/createOrder';
import * as exchangeOrders from '../bots/exchangeOrders';
import * as portfolioSettings from '../bots/portfolioSettings';
import * as aiStrategies from '../forms/aiStrategies';
import * as gridChecks from '../forms/gridChecks';
import { acquireKeyResolver } from '../keyResolver';
import * as marketQueries from '../markets/marketQueries';
import { isVelkor } from '../markets/marketSupport';
import * as signals from '../signals';
import * as spotOrders from '../spot/spotOrders';
import * as tickers from '../spot/tickers';
import * as botForms from './botForms';
import * as botHistory from './botHistory';
import * as spareBots from './bots';
import * as deposits from './coinDeposits';
import * as copies from './copies';
import { checkMarketAccessWithHMCloud, isBotTradeSupported, loadTradeExchangeInfo } from './markets';
import * as markets from './markets';
import * as spot from './spot';

// Spare: all that one trading key can do, side by side. Pages import the single request that they send.

/** Whose trading it is: the signed-in account's, or that of a key of an outside exchange. */
export interface ExchangeApiKey {
  key: string;
  secret: string;
  extra: string;
  /** The market's id. */
  market: string;
  cloudKeyId: string;
  isCN: boolean;
  swapCloudKeyId: string;
  source: 'web' | 'app';
}

const operations = {
  ...botActions,
  ...botLists,
  queryBotOrderCountV2,
  ...botQuestions,
  ...botRecords,
  ...creation,
  ...exchangeOrders,
  ...portfolioSettings,
  ...deposits,
  ...copies,
  ...aiStrategies,
  ...gridChecks,
  ...marketQueries,
  ...signals,
  ...spotOrders,
  ...tickers,
  ...spareBots,
  ...botForms,
  ...botHistory,
  ...markets,
  ...spot,
};

/** Gathers what can be done with one trading key. Whoever needs a single operation imports that. */
export const instanceApiAdapterWithKey = (apiKey: ExchangeApiKey) => ({
  ...operations,
  apiKey,
  tradeExchangeInfo: loadTradeExchangeInfo(apiKey.market),
  keyResolver: acquireKeyResolver(),
  assetAPIImpl: isVelkor(apiKey.market) ? new AssetAPIImpl(apiKey.market) : undefined,
  refreshRightNow: new Subject<void>(),
  /** Lets the records of a bot's page rest. */
  stopRefreshGridDetail: false,
});
export type BaseBotApiAdapter = ReturnType<typeof instanceApiAdapterWithKey>;

const notImplemented = () => {
  throw new Error('not implement');
};

/** Stands in for an outside exchange, on which nothing can be traded from here. */
const createClosedAdapter = (apiKey: ExchangeApiKey): BaseBotApiAdapter => ({
  ...instanceApiAdapterWithKey(apiKey),
  createOrder: notImplemented,
  cancelCustomOrder: notImplemented,
  getExchangeSymbolsObservable: notImplemented,
  fetchOpenOrders: notImplemented,
});

export const getFakeAdapter = (apiKey: ExchangeApiKey): BaseBotApiAdapter =>
  (isBotTradeSupported(apiKey.market) ? instanceApiAdapterWithKey : createClosedAdapter)(apiKey);

/** Trading on a market, for one key. */
export class TradeAPIImpl {
  constructor(
    readonly apiAdapter: BaseBotApiAdapter,
    readonly market: string,
  ) {}

  createOrderObservable = creation.createOrder;
  getMarketBotOrdersCountByStatus = ({ status }: { status: string }): Observable<number> =>
    botHistory._queryBotOrderCountByStatusWithRestApi({ status }, this.market);
  getQueryBotOrdersMoreV2 = (query: { status: string; pageNo: number; pageNum: number }) =>
    botHistory._queryBotOrderByStatusWithRestApiV2(query, this.market);
  getInnerApiKeyInfo = () => this.apiAdapter.apiKey;
}

const toApiKey = (given: Pick<ExchangeApiKey, 'market'> & Partial<ExchangeApiKey>): ExchangeApiKey => ({
  key: '',
  secret: '',
  extra: '',
  cloudKeyId: '',
  swapCloudKeyId: '',
  isCN: getTradeDependencyInstance().getIsChina(),
  source: 'web',
  ...given,
});

/** What can be done with a key: a market that the own servers don't reach is closed. */
export const createExchangeApiAdapterWithKey = (apiKey: ExchangeApiKey): BaseBotApiAdapter =>
  (checkMarketAccessWithHMCloud(apiKey.market) ? instanceApiAdapterWithKey : getFakeAdapter)(apiKey);

/** The key of an outside exchange, with the id under which the servers keep it. */
export const _getExchangeApiKeyInfoWithMarket = (
  given: Pick<ExchangeApiKey, 'market' | 'key' | 'secret' | 'extra' | 'isCN'>,
): Observable<ExchangeApiKey> =>
  (given.key ? getTradeDependencyInstance().getApiKeyCloudId(given.key) : of('')).pipe(
    map((cloudKeyId = '') => toApiKey({ ...given, cloudKeyId, source: 'app' })),
  );

/** The own account's trading on a market; a new one whenever its access token changes. */
export const createWebTradeAPI = (market: string, cloudKeyId = ''): Observable<TradeAPIImpl> =>
  getTradeDependencyInstance()
    .getAccessToken()
    .pipe(
      catchError(() => of(undefined)),
      map(() => new TradeAPIImpl(createExchangeApiAdapterWithKey(toApiKey({ market, cloudKeyId })), market)),
    );

/** The same for a key that the account knows. */
export const createWebTradeAPIWithApiKeyInfo = ({ exchange, key_id }: { exchange: string; key_id: string }) =>
  createWebTradeAPI(exchange, key_id);
