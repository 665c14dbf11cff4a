import { catchError, map, type Observable, of, Subject } from 'rxjs';
import * as botActions from '@/bot/change/botActions';
import * as portfolioSettings from '@/bot/change/portfolioSettings';
import * as aiStrategies from '@/bot/create/aiStrategies';
import * as botQuestions from '@/bot/create/checks/botQuestions';
import * as gridChecks from '@/bot/create/checks/gridChecks';
import * as marketQueries from '@/bot/create/checks/marketQueries';
import * as creation from '@/bot/create/createOrder';
import * as exchangeOrders from '@/bot/detail/records/exchangeOrders';
import * as botRecords from '@/bot/detail/records/recordRequests';
import { queryBotOrderCountV2 } from '@/bot/list/botCounts';
import * as botLists from '@/bot/list/listRequests';
import * as signals from '@/community/strategies/signals';
import * as deposits from '@/earn/spare/coinDeposits';
import { isVelkor } from '@/market/catalogue/marketSupport';
import {
  checkMarketAccessWithHMCloud,
  isBotTradeSupported,
  loadTradeExchangeInfo,
} from '@/market/spare/outsideMarkets';
import * as markets from '@/market/spare/outsideMarkets';
import * as tickers from '@/market/ticker/askTickers';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import * as spotOrders from '@/spot/orders/orderRequests';
import * as spot from '@/spot/spare/spotRequests';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import * as botForms from './botForms';
import * as botHistory from './botHistory';
import * as spareBots from './bots';
import * as copies from './copies';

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
