// Spare: part of this area's interface, but no page uses it at present. Pages import single requests instead.
//
// It is for trading on any exchange, here called "market". An "adapter" is one object with all requests for one account: the
// user's own on the app's exchange, or that of an API key of an external one.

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

/** Creates a normal adapter, with all requests. */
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

/** For external exchanges on which trading isn't supported. */
const createClosedAdapter = (apiKey: ExchangeApiKey): BaseBotApiAdapter => ({
  ...instanceApiAdapterWithKey(apiKey),
  createOrder: notImplemented,
  cancelCustomOrder: notImplemented,
  getExchangeSymbolsObservable: notImplemented,
  fetchOpenOrders: notImplemented,
});

/**
 * Adapter for a market to which the app's servers give no access. Despite the name, it is a normal one if bots can trade there
 * nevertheless.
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

/** Adapter for any market. See `getFakeAdapter` for those to which the app's servers give no access. */
export const createExchangeApiAdapterWithKey = (apiKey: ExchangeApiKey): BaseBotApiAdapter =>
  checkMarketAccessWithHMCloud(apiKey.market) ? instanceApiAdapterWithKey(apiKey) : getFakeAdapter(apiKey);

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
