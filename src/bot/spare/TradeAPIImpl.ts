// Spare: part of this area's interface, but no page uses it at present. Pages import single requests instead.
//
// It is for trading on any exchange, here called "market":
// - An `ExchangeApiKey` identifies an account: the user's own on the app's exchange, or that of an API key of an external one.
// - An adapter is an object with all requests for one account.
// - `TradeAPIImpl` contains an adapter, and some requests for the bots of its market.

import { catchError, map, type Observable, of, Subject } from 'rxjs';
import { isVelkor } from '@/market/catalogue/marketSupport';
import {
  checkMarketAccessWithHMCloud,
  isBotTradeSupported,
  loadTradeExchangeInfo,
} from '@/market/spare/outsideMarkets';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { adapterRequests, createOrder } from './adapterRequests';
import * as classicBots from './classicBots';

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

/** Creates an adapter with which the user can trade. */
export const instanceApiAdapterWithKey = (apiKey: ExchangeApiKey) => ({
  ...adapterRequests,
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

/** Creates an adapter for a market on which the user can't trade. */
const createAdapterWithoutTrading = (apiKey: ExchangeApiKey): BaseBotApiAdapter => ({
  ...instanceApiAdapterWithKey(apiKey),
  createOrder: notImplemented,
  cancelCustomOrder: notImplemented,
  getExchangeSymbolsObservable: notImplemented,
  fetchOpenOrders: notImplemented,
});

/** Creates an adapter for a market that the app's servers don't connect to. Some of these markets support bots nevertheless. */
export const getFakeAdapter = (apiKey: ExchangeApiKey): BaseBotApiAdapter =>
  isBotTradeSupported(apiKey.market)
    ? instanceApiAdapterWithKey(apiKey)
    : createAdapterWithoutTrading(apiKey);

/** Creates an adapter for any market. */
export const createExchangeApiAdapterWithKey = (apiKey: ExchangeApiKey): BaseBotApiAdapter => {
  const isConnected = checkMarketAccessWithHMCloud(apiKey.market);
  return isConnected ? instanceApiAdapterWithKey(apiKey) : getFakeAdapter(apiKey);
};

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

/** Adds the id under which the server stores the API key of an external exchange. */
export const _getExchangeApiKeyInfoWithMarket = (
  partialKey: Pick<ExchangeApiKey, 'market' | 'key' | 'secret' | 'extra' | 'isCN'>,
): Observable<ExchangeApiKey> =>
  (partialKey.key ? getTradeDependencyInstance().getApiKeyCloudId(partialKey.key) : of('')).pipe(
    map((cloudKeyId = '') => toApiKey({ ...partialKey, cloudKeyId, source: 'app' })),
  );

/**
 * Trading with the user's own account, or with an API key stored in it. Emits a new instance when the access token changes. The
 * token itself isn't needed here, as each request adds the current one.
 */
export const createWebTradeAPI = (market: string, cloudKeyId = ''): Observable<TradeAPIImpl> =>
  getTradeDependencyInstance()
    .getAccessToken()
    .pipe(
      catchError(() => of(undefined)),
      map(() => new TradeAPIImpl(createExchangeApiAdapterWithKey(toApiKey({ market, cloudKeyId })), market)),
    );

/** Trading with a stored API key, from its record, which calls the market `exchange`. */
export const createWebTradeAPIWithApiKeyInfo = (record: { exchange: string; key_id: string }) =>
  createWebTradeAPI(record.exchange, record.key_id);
