import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { EXPIRED_TYPE, getDataWithCache } from '@/network/cache/getDataWithCache';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { acquireKeyResolver } from '../keyResolver';
import { displayOf } from '../orders/displayOf';
import { type Data, numberOf, recordsOf } from '../orders/fields';
import { question, askWithBody, sendChange, hosts, rawToken, worked } from '../requests';
import { checkMarketSupportV2Api, isVelkor } from './marketSupport';

// What forms ask of the markets before they act.

const openly = { authType: AuthType.None };
const rawAccess = { ...rawToken, authType: AuthType.Access };

export interface SymbolState {
  base: string;
  quote: string;
  baseDisplay: string;
  /** 0 for a healthy pair. */
  status: number;
}

const toState = ({ symbol, state }: Data): SymbolState => {
  const [base = '', quote = ''] = String(symbol ?? '').split('/');
  return { base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: numberOf(state) };
};

export const querySymbolStatus = ({
  base,
  quote,
}: {
  base: string;
  quote: string;
}): Observable<SymbolState> =>
  question<Data>(`${hosts().publicApiHost}/symbol_status/`, { symbol: `${base}/${quote}` }, openly).pipe(
    map(toState),
    catchError(() => of({ base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: 0 })),
  );

export const querySymbolsStatus = (): Observable<SymbolState[]> =>
  question(`${hosts().publicApiHost}/symbols_status/`, {}, openly).pipe(
    map((states) => recordsOf(states).map(toState)),
  );

/** Which coins may move between spot and futures. A failure is told: nobody may take it for "all of them". */
export const queryCoinTransferInfo = () =>
  question<Data>(`${hosts().publicApiHost}/spot_futures_coins/`, {}, openly).pipe(
    map(({ futures_coins, spot_coins }) => ({
      futureCoins: recordsOf(futures_coins).map(({ coin, futures_coin, futures_usdt }) => ({
        coin,
        futureCoinStatus: futures_coin,
        futureUsdtStatus: futures_usdt,
      })),
      spotCoins: recordsOf(spot_coins).map(toState),
    })),
  );

export const queryFutureFundingRate = (base: string, quote: string, exchange: string): Observable<Data> =>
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
    : question<Data>(`${hosts().TRADE_HOST}/order/funding_rate`, { base, quote, exchange }, rawToken);

/** The full names of coins, by coin; of all when none is named. */
export const getSymbolsFullName = (symbols: readonly string[] = []): Observable<Record<string, string>> =>
  askWithBody(`${hosts().quotation}/symbol/full_name`, { symbols });

/** What the user had at the start of the day. */
export const getSpotAndFundTodayInitAsset = () =>
  question<Data>(`${hosts().TRADE_HOST}/assets/today_init`, {}, rawToken).pipe(
    map((assets) => {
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
    .requestSigner.getSignRequest<Data>('POST', '/futures/get_swap_fee', { exchange })
    .pipe(
      map((reply) => {
        if (!reply.data) throw reply;
        return reply.data;
      }),
    );

/** The leverages of an outside exchange. */
export const requestBinanceLeverageConfigures = (exchange: string): Observable<unknown> =>
  hosts().CONFIG_HOST
    ? question<Data>(
        `${hosts().CONFIG_HOST}/leverage_configs.json`,
        {},
        { ...openly, needProcessResp: false, headers: { 'Cache-Control': 'max-age=0' } },
      ).pipe(map((file) => file[exchange]))
    : throwError(() => 'can not fetch CONFIG_HOST');

export const userDefineGridFeeRate = (
  hm_order_id: string,
  set_to_exchange: boolean,
  fee_rate: string,
  once?: string,
): Observable<boolean> =>
  sendChange(
    `${hosts().TRADE_HOST}/order/update_grid_fee_rate`,
    { hm_order_id, set_to_exchange, fee_rate },
    { ...rawToken, once },
  ).pipe(worked);

/** What a market takes of an order that waited there. */
export const queryExchangeFeeRate = (exchange: string, pair?: string): Observable<number> => {
  if (!checkMarketSupportV2Api(exchange))
    return askWithBody<Data>(`${hosts().TRADE_HOST}/order/query_grid_fee_rate`, { exchange }, rawAccess).pipe(
      map(({ fee_rate }) => numberOf(fee_rate)),
    );
  const path = isVelkor(exchange)
    ? '/sapi/v1/fee_rate/'
    : `/${exchange}/spot/private/fee_rate/?symbol=${String(pair ?? null)}`;
  return acquireKeyResolver()
    .requestSigner.getSignRequestV2<Data[]>('GET', hosts().publicApiHost + path)
    .pipe(map(({ code, data }) => (code === 0 ? numberOf(data?.[0]?.maker) : 0)));
};

export interface FeeRates {
  makerFeeRate: string;
  takerFeeRate: string;
}

const forRun = <Value>(keyId: string, dataKey: string, refresh: () => Observable<Value>) =>
  getDataWithCache({ keyId, dataKey, expireTime: EXPIRED_TYPE.NEVER, refresh });

export const queryVelkorFeeRate = (base: string, quote: string, keyId = ''): Observable<FeeRates> =>
  forRun(keyId, `velkor_fee_rate_pair_${base}_${quote}`, () =>
    question<Data>(`${hosts().rebateHost}/user_fee`, { pair: `${base}_${quote}` }).pipe(
      map(({ maker_fee_rate, taker_fee_rate }) => ({
        makerFeeRate: String(maker_fee_rate),
        takerFeeRate: String(taker_fee_rate),
      })),
    ),
  );

export const fetchFutureSpotFundingFeeRate = (keyId = '') =>
  forRun(keyId, 'fsa_funding_fee_rate', () =>
    question<Data>(`${hosts().TRADE_HOST}/orders/funding_fee_rates/`, {}, openly),
  );
export const fetchCoinMarginedFundingFeeRate = (keyId = '') =>
  forRun(keyId, 'cm_fsa_funding_fee_rate', () =>
    question<Data>(`${hosts().TRADE_HOST}/orders/coin_margined_funding_fee_rates/`, {}, openly),
  );
