import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { forRun, rawAccess } from '@/bot/create/checks/marketQueries';
import {
  checkMarketSupportV2Api,
  ExchangeID,
  isVelkor,
  MARKET_ORDER_SUPPORT_DESC,
  type MarketSupport,
  normalId,
} from '@/market/catalogue/marketSupport';
import { type Data, dataOf, recordsOf } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { askWithBody, hosts, question, rawToken } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import { isRecord } from '@/network/values';

// Spare: outside exchanges can be asked about; no page trades there today.

const openly = { authType: AuthType.None };

export const isTradeSupported = (id: string): boolean =>
  isVelkor(id) || Boolean(supportOf(id)?.support.length);

export const isBotTradeSupported = (id: string): boolean =>
  isVelkor(id) || offersAny(supportOf(id) ?? { support: [] }, botKinds);

export const checkMarketAccessWithHMCloud = (id: string): boolean =>
  isVelkor(id) || (supportOf(id)?.useCloud ?? false);

export const getSupportedMarketList = (kind: ExchangeOrderType) =>
  getSupportedMarketListWithOrderTypes([kind]);

const fromCloud = [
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

/** The servers may change what markets offer, while the app runs; null takes it away. */
export const mergeCloudMarketDescInfo = (changes: Record<string, CloudSupport>) => {
  for (const [id, change] of Object.entries(changes)) {
    const known = MARKET_ORDER_SUPPORT_DESC[id];
    const changed = fromCloud
      .filter((name) => name in change)
      .map((name) => [name, change[name] ?? (name === 'support' ? [] : undefined)]);
    if (known) Object.assign(known, Object.fromEntries(changed));
  }
};

/** What a market offers; nothing for no market, and a failure for one that the app doesn't know. */
export const loadTradeExchangeInfo = (id: string): MarketSupport | undefined => {
  if (!id) return undefined;
  const support = supportOf(id);
  if (!support) throw new Error(`not support ${id} yet`);
  return support;
};

const marketsWhere = (isWanted: (support: MarketSupport) => boolean) =>
  Object.entries(MARKET_ORDER_SUPPORT_DESC).flatMap(([id, support]) => (isWanted(support) ? id : []));

/** The markets that offer any of some kinds; the own one is always among them. */
export const getSupportedMarketListWithOrderTypes = (kinds: readonly ExchangeOrderType[]): string[] => [
  ...new Set([...marketsWhere((support) => offersAny(support, kinds)), ExchangeID.VIZEDIR2]),
];

/** The markets that have classic bots of their own. */
export const getBotSupportMarketList = () =>
  marketsWhere((support) => offersAny(support, [...classicKinds, 'trailingStop']));

export const getSupportAIShocksMarketList = () => marketsWhere(({ aiShocks }) => aiShocks === true);

/** Whether a market has perpetuals. */
export const checkMarketSupportSwap = (id: string): boolean =>
  Boolean(MARKET_ORDER_SUPPORT_DESC[normalId(id)]?.futureTag);

/** Whether classic bots can run on a market: elsewhere there is nothing to ask for. */
export const shouldCheckStrategyOrder = (id: string = ExchangeID.VIZEDIR2): boolean =>
  offersAny(supportOf(id) ?? { support: [] }, [...botKinds, 'aip', 'twap', 'trailingStop']);

export const supportOf = (id: string): MarketSupport | undefined =>
  MARKET_ORDER_SUPPORT_DESC[isVelkor(id) ? ExchangeID.VIZEDIR2 : normalId(id)];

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
    ? question(
        `${hosts().publicApiHost}/${exchange}/swap/public/last_funding_rate/`,
        { symbol: `${base}/${quote}` },
        openly,
      ).pipe(
        map((rates) => {
          const [rate = {}] = recordsOf(rates);
          return { funding_rate: rate.last_funding_rate, time: rate.next_funding_time };
        }),
      )
    : question(`${hosts().TRADE_HOST}/order/funding_rate`, { base, quote, exchange }, rawToken);

/** The full names of coins, by coin; of all when none is named. */
export const getSymbolsFullName = (symbols: readonly string[] = []): Observable<unknown> =>
  askWithBody(`${hosts().quotation}/symbol/full_name`, { symbols });

/** What the user had at the start of the day. */
export const getSpotAndFundTodayInitAsset = () =>
  question(`${hosts().TRADE_HOST}/assets/today_init`, {}, rawToken).pipe(
    map((answer) => {
      const assets = dataOf(answer);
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
  askWithBody(`${hosts().TRADE_HOST}/order/${path}`, { use: 'grid' }, rawAccess).pipe(
    map(() => true),
    catchError(() => of(false)),
  );

export const askTradePermission = () => permission('ask_trade_permission');

export const queryTradePermission = () => permission('query_trade_permission');

/** Refusals of an amount or a price prove that the key may trade. */
const harmless = [
  'ccxt.InvalidOrder',
  'invalid-amount',
  'Invalid quantity',
  'Invalid price',
  'Quantity too low',
  '无效的数量',
  'QUANTITY_NOT_PROVIDED',
];

/** How some markets write the code of such a refusal. */
const harmlessCodes: Partial<Record<string, [prefix: string, read: (error: Data) => unknown, code: number]>> =
  {
    bibox: ['bibox', ({ error }) => isRecord(error) && error.code, 3000],
    coinpark: ['coinpark', ({ error }) => isRecord(error) && error.code, 3000],
    'gate.io': ['gateio', ({ code }) => code, 12],
  };

export const resolvePermissionResult = (market: string, error: unknown): Observable<true> => {
  const message = isRecord(error) && error.message ? String(error.message) : String(error);
  const isHarmless = harmless.some((text) => message.indexOf(text) > 0);
  const isPriceEntry = market === 'bitz' && message.indexOf('Price entry error') > 0;
  if (isHarmless || isPriceEntry) return of(true);
  const [prefix, read, code] = harmlessCodes[market] ?? [];
  if (!prefix || !read) return throwError(() => error);
  try {
    const told: unknown = JSON.parse(message.replace(prefix, ''));
    if (isRecord(told) && Number(read(told)) === code) return of(true);
  } catch {
    // Not written so: the error itself tells more.
  }
  return throwError(() => error);
};

export const requestSwapFee = (exchange: string) =>
  acquireKeyResolver()
    .requestSigner.getSignRequest('POST', '/futures/get_swap_fee', { exchange })
    .pipe(
      map((reply) => {
        if (!reply.data) throw reply;
        return reply.data;
      }),
    );

/** The leverages of an outside exchange. */
export const requestBinanceLeverageConfigures = (exchange: string): Observable<unknown> =>
  hosts().CONFIG_HOST
    ? question(
        `${hosts().CONFIG_HOST}/leverage_configs.json`,
        {},
        { ...openly, needProcessResp: false, headers: { 'Cache-Control': 'max-age=0' } },
      ).pipe(map((file) => dataOf(file)[exchange]))
    : throwError(() => 'can not fetch CONFIG_HOST');

export const fetchFutureSpotFundingFeeRate = (keyId = '') =>
  forRun(keyId, 'fsa_funding_fee_rate', () =>
    question(`${hosts().TRADE_HOST}/orders/funding_fee_rates/`, {}, openly),
  );

export const fetchCoinMarginedFundingFeeRate = (keyId = '') =>
  forRun(keyId, 'cm_fsa_funding_fee_rate', () =>
    question(`${hosts().TRADE_HOST}/orders/coin_margined_funding_fee_rates/`, {}, openly),
  );
