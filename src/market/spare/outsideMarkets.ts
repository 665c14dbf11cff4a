// Spare: functions for other exchanges, which no page supports.
// Each exchange is a "market" here; the app's own has the id `VIZEDIR2`.

import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { cacheForSession, rawAccess } from '@/bot/create/checks/feeRateRequests';
import {
  checkMarketSupportV2Api,
  ExchangeID,
  isVelkor,
  MARKET_ORDER_SUPPORT_DESC,
  type MarketSupport,
  normalizeId,
} from '@/market/catalogue/marketSupport';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import { hosts, queryWithBody, rawToken, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

const withoutAuth = { authType: AuthType.None };

export const isTradeSupported = (id: string): boolean =>
  isVelkor(id) || Boolean(supportOf(id)?.support.length);

export const isBotTradeSupported = (id: string): boolean =>
  isVelkor(id) || offersAny(supportOf(id) ?? { support: [] }, botKinds);

/** Whether requests to a market go through the exchange's own servers. */
export const checkMarketAccessWithHMCloud = (id: string): boolean =>
  isVelkor(id) || (supportOf(id)?.useCloud ?? false);

export const getSupportedMarketList = (kind: ExchangeOrderType) =>
  getSupportedMarketListWithOrderTypes([kind]);

/** Fields that the server can change. */
const changeableFields = [
  'webSocket',
  'support',
  'useCloud',
  'feeRate',
  'portfolio',
  'importCheckTradePermission',
  'futureTag',
  'supportStopLoss',
] as const;

type CloudSupport = { [Name in keyof MarketSupport]?: MarketSupport[Name] | null };

/** Applies changes of the server to what markets support. `null` removes a field. */
export const mergeCloudMarketDescInfo = (changes: Record<string, CloudSupport>) => {
  for (const [id, change] of Object.entries(changes)) {
    const currentSupport = MARKET_ORDER_SUPPORT_DESC[id];
    const changed = changeableFields
      .filter((name) => name in change)
      .map((name) => [name, change[name] ?? (name === 'support' ? [] : undefined)]);
    if (currentSupport) Object.assign(currentSupport, Object.fromEntries(changed));
  }
};

/** What a market supports. Undefined without an id; throws for unknown markets. */
export const loadTradeExchangeInfo = (id: string): MarketSupport | undefined => {
  if (!id) return undefined;
  const support = supportOf(id);
  if (!support) throw new Error(`not support ${id} yet`);
  return support;
};

const marketsWhere = (matches: (support: MarketSupport) => boolean) =>
  Object.entries(MARKET_ORDER_SUPPORT_DESC).flatMap(([id, support]) => (matches(support) ? id : []));

/** Markets that support any of the given kinds. Always includes the exchange itself. */
export const getSupportedMarketListWithOrderTypes = (kinds: readonly ExchangeOrderType[]): string[] => [
  ...new Set([...marketsWhere((support) => offersAny(support, kinds)), ExchangeID.VIZEDIR2]),
];

/** Markets with classic bots. */
export const getBotSupportMarketList = () =>
  marketsWhere((support) => offersAny(support, [...classicKinds, 'trailingStop']));

export const getSupportAIShocksMarketList = () => marketsWhere(({ aiShocks }) => aiShocks === true);

/** Whether a market has perpetuals. */
export const checkMarketSupportSwap = (id: string): boolean =>
  Boolean(MARKET_ORDER_SUPPORT_DESC[normalizeId(id)]?.futureTag);

/** Whether a market can have bots, so that their orders have to be loaded. */
export const shouldCheckStrategyOrder = (id: string = ExchangeID.VIZEDIR2): boolean =>
  offersAny(supportOf(id) ?? { support: [] }, [...botKinds, 'aip', 'twap', 'trailingStop']);

export const supportOf = (id: string): MarketSupport | undefined =>
  MARKET_ORDER_SUPPORT_DESC[isVelkor(id) ? ExchangeID.VIZEDIR2 : normalizeId(id)];

const classicKinds = [
  'stopLimit',
  'grid',
  'gridClassic',
  'gridPro',
  'ig',
  'gridLoan',
  'gridShort',
  'gridLeverage',
  'gridLeverageShort',
] as const;

export const botKinds = [...classicKinds, 'gridV3', 'gridFuture'] as const;

export const offersAny = ({ support }: MarketSupport, kinds: readonly ExchangeOrderType[]) =>
  kinds.some((kind) => support.includes(kind));

export const queryFutureFundingRate = (base: string, quote: string, exchange: string): Observable<unknown> =>
  checkMarketSupportV2Api(exchange)
    ? sendQuery(
        `${hosts().publicApiHost}/${exchange}/swap/public/last_funding_rate/`,
        { symbol: `${base}/${quote}` },
        withoutAuth,
      ).pipe(
        map((rates) => {
          const [rate = {}] = toRecordList(rates);
          return { funding_rate: rate.last_funding_rate, time: rate.next_funding_time };
        }),
      )
    : sendQuery(`${hosts().TRADE_HOST}/order/funding_rate`, { base, quote, exchange }, rawToken);

/** Full names of coins by code. Returns all if none is given. */
export const getSymbolsFullName = (symbols: readonly string[] = []): Observable<unknown> =>
  queryWithBody(`${hosts().quotation}/symbol/full_name`, { symbols });

/** The user's assets at the start of the day. */
export const getSpotAndFundTodayInitAsset = () =>
  sendQuery(`${hosts().TRADE_HOST}/assets/today_init`, {}, rawToken).pipe(
    map((response) => {
      const assets = toRecordOrEmpty(response);
      const amount = (name: string) => new SafeDecimal(String(assets[name] ?? 0)).toNumber();
      return {
        spotInitAssets: amount('spot_init_assets'),
        fundInitAssets: amount('fund_init_assets'),
        futureInitAssets: amount('future_init_assets'),
        deposit: amount('deposit'),
        withdraw: amount('withdraw'),
      };
    }),
  );

const permission = (path: string): Observable<boolean> =>
  queryWithBody(`${hosts().TRADE_HOST}/order/${path}`, { use: 'grid' }, rawAccess).pipe(
    map(() => true),
    catchError(() => of(false)),
  );

export const askTradePermission = () => permission('ask_trade_permission');

export const queryTradePermission = () => permission('query_trade_permission');

// How `resolvePermissionResult` finds out whether the user's API key for another exchange is allowed to trade: an order that is
// only rejected because of its amount or price proves it.

/** Texts in errors about an invalid amount or price. */
const permittedErrors = [
  'ccxt.InvalidOrder',
  'invalid-amount',
  'Invalid quantity',
  'Invalid price',
  'Quantity too low',
  '无效的数量',
  'QUANTITY_NOT_PROVIDED',
];

/** Error codes with the same meaning, by market. `read` gets the code from the JSON after `prefix` in the error message. */
const permittedErrorCodes: Partial<
  Record<string, [prefix: string, read: (error: Data) => unknown, code: number]>
> = {
  bibox: ['bibox', ({ error }) => isRecord(error) && error.code, 3000],
  coinpark: ['coinpark', ({ error }) => isRecord(error) && error.code, 3000],
  'gate.io': ['gateio', ({ code }) => code, 12],
};

/** Pass the error of a rejected order. Emits true if it proves the permission to trade. Otherwise, throws the error. */
export const resolvePermissionResult = (market: string, error: unknown): Observable<true> => {
  const message = isRecord(error) && error.message ? String(error.message) : String(error);
  const isPermitted = permittedErrors.some((text) => message.indexOf(text) > 0);
  const isPriceEntry = market === 'bitz' && message.indexOf('Price entry error') > 0;
  if (isPermitted || isPriceEntry) return of(true);
  const [prefix, read, code] = permittedErrorCodes[market] ?? [];
  if (!prefix || !read) return throwError(() => error);
  try {
    const parsedError: unknown = JSON.parse(message.replace(prefix, ''));
    if (isRecord(parsedError) && Number(read(parsedError)) === code) return of(true);
  } catch {
    // Not JSON: throw the original error.
  }
  return throwError(() => error);
};

/** Fee rates for perpetuals on another exchange, such as `taker`. */
export const requestSwapFee = (exchange: string) =>
  acquireKeyResolver()
    .requestSigner.getSignRequest('POST', '/futures/get_swap_fee', { exchange })
    .pipe(
      map((reply) => {
        if (!reply.data) throw reply;
        return reply.data;
      }),
    );

/** Available leverages of another exchange. */
export const requestBinanceLeverageConfigures = (exchange: string): Observable<unknown> =>
  hosts().CONFIG_HOST
    ? sendQuery(
        `${hosts().CONFIG_HOST}/leverage_configs.json`,
        {},
        { ...withoutAuth, needProcessResp: false, headers: { 'Cache-Control': 'max-age=0' } },
      ).pipe(map((file) => toRecordOrEmpty(file)[exchange]))
    : throwError(() => 'can not fetch CONFIG_HOST');

/** Funding rates of perpetuals with margin in USDT, for arbitrage bots. `keyId`: trading key under which they are cached. */
export const fetchFutureSpotFundingFeeRate = (keyId = '') =>
  cacheForSession(keyId, 'fsa_funding_fee_rate', () =>
    sendQuery(`${hosts().TRADE_HOST}/orders/funding_fee_rates/`, {}, withoutAuth),
  );

export const fetchCoinMarginedFundingFeeRate = (keyId = '') =>
  cacheForSession(keyId, 'cm_fsa_funding_fee_rate', () =>
    sendQuery(`${hosts().TRADE_HOST}/orders/coin_margined_funding_fee_rates/`, {}, withoutAuth),
  );
