// Spare: no page uses this at present, as users can only trade on the app's own exchange, and pages import single requests. It is
// the interface for trading on any exchange (a "market"), with the user's own account or with an API key of an external exchange.
// One object, the "adapter", has all requests for such an account.

import { catchError, defer, map, type Observable, of, Subject, switchMap, take } from 'rxjs';
import * as botActions from '@/bot/change/botActions';
import * as portfolioSettings from '@/bot/change/portfolioSettings';
import * as triggerRequests from '@/bot/change/stops/triggerRequests';
import * as aiStrategies from '@/bot/create/aiStrategies';
import * as botQuestions from '@/bot/create/checks/botLimits';
import * as feeRates from '@/bot/create/checks/feeRateRequests';
import * as gridChecks from '@/bot/create/checks/gridChecks';
import * as marketQueries from '@/bot/create/checks/marketQueries';
import * as creation from '@/bot/create/createOrder';
import { queryOrderShare } from '@/bot/create/sharedOrder';
import * as exchangeOrders from '@/bot/detail/records/exchangeOrders';
import * as pairedOrders from '@/bot/detail/records/pairedOrders';
import * as portfolioRecords from '@/bot/detail/records/portfolioRequests';
import * as botRecords from '@/bot/detail/records/recordRequests';
import { queryBotOrderCountV2 } from '@/bot/list/botCounts';
import * as leaderNotifications from '@/bot/list/leaderNotifications';
import * as botLists from '@/bot/list/listRequests';
import { queryLeverageSupportedConfig } from '@/bot/loanGrid/leverages';
import * as signals from '@/community/strategies/strategyRequests';
import * as deposits from '@/earn/spare/coinDeposits';
import { isVelkor } from '@/market/catalogue/marketSupport';
import {
  checkMarketAccessWithHMCloud,
  isBotTradeSupported,
  loadTradeExchangeInfo,
} from '@/market/spare/outsideMarkets';
import * as markets from '@/market/spare/outsideMarkets';
import * as outsidePermission from '@/market/spare/outsidePermission';
import * as outsideRequests from '@/market/spare/outsideRequests';
import { querySymbolTickerPrice } from '@/market/spare/tickers';
import * as tickers from '@/market/ticker/askTickers';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import * as botBalances from '@/spot/orders/botBalances';
import * as spotOrders from '@/spot/orders/orderRequests';
import {
  createCustomOrder,
  createMarketOrder,
  type CustomParam,
  type MarketParam,
} from '@/spot/orders/placeSpotOrder';
import * as spotStreams from '@/spot/spare/priceStreams';
import * as spot from '@/spot/spare/spotRequests';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import * as botForms from './botForms';
import * as botHistory from './botHistory';
import * as botPool from './botPool';
import * as spareBots from './bots';
import * as classicBots from './classicBots';
import * as copies from './copies';
import * as ordersOfBots from './ordersOfBots';
import * as strategyAlerts from './strategyAlerts';
import * as suggestedGrids from './suggestedGrids';

/** Account used for trading: the user's own, or an API key of an external exchange. */
export interface ExchangeApiKey {
  key: string;
  secret: string;
  extra: string;
  /** Id of the market. */
  market: string;
  cloudKeyId: string;
  isCN: boolean;
  swapCloudKeyId: string;
  /** "app" if the app has the key itself, "web" if only the server stores it. */
  source: 'web' | 'app';
}

interface AnyOrderRequest extends creation.OrderRequest {
  marketParam?: MarketParam;
  customParam?: CustomParam;
  /** False skips the check before a spot order. */
  filter?: boolean;
}

/** Creates a spot order or a bot of any type. `check` runs before a spot order; its first value starts the order. */
const createOrder = (
  request: AnyOrderRequest,
  requestId?: string,
  check: (request: AnyOrderRequest) => Observable<unknown> = of,
): Observable<creation.CreationResult> => {
  const { marketParam, customParam, note, filter } = request;
  const create = () => {
    if (marketParam) return createMarketOrder(marketParam, requestId);
    return customParam
      ? createCustomOrder(customParam, note, requestId)
      : creation.createOrder(request, requestId);
  };
  const isChecked = filter !== false && (marketParam ?? customParam) !== undefined;
  return isChecked ? check(request).pipe(take(1), switchMap(create)) : defer(create);
};

const operations = {
  ...botActions,
  ...triggerRequests,
  ...botLists,
  ...leaderNotifications,
  queryBotOrderCountV2,
  queryLeverageSupportedConfig,
  queryOrderShare,
  ...botQuestions,
  ...botRecords,
  ...portfolioRecords,
  ...creation,
  // Replaces the function of `creation` that only creates bots.
  createOrder,
  ...exchangeOrders,
  ...pairedOrders,
  ...portfolioSettings,
  ...deposits,
  ...copies,
  ...aiStrategies,
  ...gridChecks,
  ...feeRates,
  ...marketQueries,
  ...signals,
  ...spotOrders,
  ...botBalances,
  ...tickers,
  querySymbolTickerPrice,
  ...spareBots,
  ...botForms,
  ...suggestedGrids,
  ...botPool,
  ...strategyAlerts,
  ...botHistory,
  ...classicBots,
  ...ordersOfBots,
  ...markets,
  ...outsidePermission,
  ...outsideRequests,
  ...spot,
  ...spotStreams,
};

/** All operations for an API key. */
export const instanceApiAdapterWithKey = (apiKey: ExchangeApiKey) => ({
  ...operations,
  apiKey,
  tradeExchangeInfo: loadTradeExchangeInfo(apiKey.market),
  keyResolver: acquireKeyResolver(),
  assetAPIImpl: isVelkor(apiKey.market) ? new AssetAPIImpl(apiKey.market) : undefined,
  refreshRightNow: new Subject<void>(),
  /** Stops polling the records of a bot's page. */
  stopRefreshGridDetail: false,
});
export type BaseBotApiAdapter = ReturnType<typeof instanceApiAdapterWithKey>;

const notImplemented = () => {
  throw new Error('not implement');
};

/** For external exchanges on which trading isn't supported. */
const createClosedAdapter = (apiKey: ExchangeApiKey): BaseBotApiAdapter => ({
  ...instanceApiAdapterWithKey(apiKey),
  createOrder: notImplemented,
  cancelCustomOrder: notImplemented,
  getExchangeSymbolsObservable: notImplemented,
  fetchOpenOrders: notImplemented,
});

/**
 * Adapter for a market to which the app's servers give no access. Despite the name, it sends real requests if bots can trade on the
 * market. Otherwise, creating orders throws an error.
 */
export const getFakeAdapter = (apiKey: ExchangeApiKey): BaseBotApiAdapter =>
  isBotTradeSupported(apiKey.market) ? instanceApiAdapterWithKey(apiKey) : createClosedAdapter(apiKey);

/** Trading on a market with one API key. */
export class TradeAPIImpl {
  constructor(
    readonly apiAdapter: BaseBotApiAdapter,
    readonly market: string,
  ) {}

  createOrderObservable = createOrder;
  getMarketBotOrdersCountByStatus = ({ status }: { status: string }): Observable<number> =>
    classicBots._queryBotOrderCountByStatusWithRestApi({ status }, this.market);
  getQueryBotOrdersMoreV2 = (query: { status: string; pageNo: number; pageNum: number }) =>
    classicBots._queryBotOrderByStatusWithRestApiV2(query, this.market);
  getInnerApiKeyInfo = () => this.apiAdapter.apiKey;
}

const toApiKey = (partialKey: Pick<ExchangeApiKey, 'market'> & Partial<ExchangeApiKey>): ExchangeApiKey => ({
  key: '',
  secret: '',
  extra: '',
  cloudKeyId: '',
  swapCloudKeyId: '',
  isCN: getTradeDependencyInstance().getIsChina(),
  source: 'web',
  ...partialKey,
});

/** Operations for an API key. Creating orders throws an error on markets that neither our servers nor bots support. */
export const createExchangeApiAdapterWithKey = (apiKey: ExchangeApiKey): BaseBotApiAdapter =>
  checkMarketAccessWithHMCloud(apiKey.market) ? instanceApiAdapterWithKey(apiKey) : getFakeAdapter(apiKey);

/** Adds the id under which the server stores the API key of an external exchange. */
export const _getExchangeApiKeyInfoWithMarket = (
  partialKey: Pick<ExchangeApiKey, 'market' | 'key' | 'secret' | 'extra' | 'isCN'>,
): Observable<ExchangeApiKey> =>
  (partialKey.key ? getTradeDependencyInstance().getApiKeyCloudId(partialKey.key) : of('')).pipe(
    map((cloudKeyId = '') => toApiKey({ ...partialKey, cloudKeyId, source: 'app' })),
  );

/** Trading with the user's own account, or with an API key stored in it. Emits a new instance when the access token changes. */
export const createWebTradeAPI = (market: string, cloudKeyId = ''): Observable<TradeAPIImpl> =>
  getTradeDependencyInstance()
    .getAccessToken()
    .pipe(
      catchError(() => of(undefined)),
      map(() => new TradeAPIImpl(createExchangeApiAdapterWithKey(toApiKey({ market, cloudKeyId })), market)),
    );

/** Trading with a stored API key, from its record. */
export const createWebTradeAPIWithApiKeyInfo = ({ exchange, key_id }: { exchange: string; key_id: string }) =>
  createWebTradeAPI(exchange, key_id);
