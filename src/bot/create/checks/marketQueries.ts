import { catchError, map, type Observable, of } from 'rxjs';
import { checkMarketSupportV2Api, isVelkor } from '@/market/catalogue/marketSupport';
import { displayOf } from '@/market/pair/displayOf';
import {
  defineRecord,
  list,
  text,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalNumber,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { EXPIRED_TYPE, getDataWithCache } from '@/network/cache/getDataWithCache';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver } from '@/network/request/keyResolver';
import {
  hosts,
  queryWithBody,
  rawToken,
  sendChange,
  sendQuery,
  toSuccessFlag,
} from '@/network/request/requests';

// Requests for market data that forms need for their checks.

const publicRequest = { authType: AuthType.None };
/**
 * Sends the access token without "Bearer ", for older services. `rawToken` is enough for requests that send the token by default,
 * such as `sendQuery`.
 */
export const rawAccess = { ...rawToken, authType: AuthType.Access };

export interface SymbolState {
  base: string;
  quote: string;
  baseDisplay: string;
  /** 0 if trading is possible. */
  status: number;
}

const toState = (response: unknown): SymbolState => {
  const { symbol, state } = toRecordOrEmpty(response);
  const [base = '', quote = ''] = String(symbol ?? '').split('/');
  return { base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: toNumberOrZero(state) };
};

export const querySymbolStatus = ({
  base,
  quote,
}: {
  base: string;
  quote: string;
}): Observable<SymbolState> =>
  sendQuery(`${hosts().publicApiHost}/symbol_status/`, { symbol: `${base}/${quote}` }, publicRequest).pipe(
    map(toState),
    // If the state is unknown, the pair counts as tradable.
    catchError(() => of({ base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: 0 })),
  );

/** States of all pairs. Unlike `querySymbolStatus`, it passes errors on. */
export const querySymbolsStatus = (): Observable<SymbolState[]> =>
  sendQuery(`${hosts().publicApiHost}/symbols_status/`, {}, publicRequest).pipe(
    map((states) => toRecordList(states).map(toState)),
  );

/** Whether a coin, and USDT for its futures, can be transferred. See `CoinTransferStatus`. */
const readTransferStatus = defineRecord({
  coin: text(),
  futureCoinStatus: text('futures_coin'),
  futureUsdtStatus: text('futures_usdt'),
});

const readTransferInfo = defineRecord({
  futureCoins: list(readTransferStatus, 'futures_coins'),
  /** Only pairs whose trading is suspended. */
  spotCoins: list(toState, 'spot_coins'),
});

/**
 * Coins that can be transferred between spot and futures. Handle errors: an unknown status doesn't mean that all are available.
 */
export const queryCoinTransferInfo = () =>
  sendQuery(`${hosts().publicApiHost}/spot_futures_coins/`, {}, publicRequest).pipe(map(readTransferInfo));

/** Changes the fee rate that a running grid assumes. With `set_to_exchange`, it is also set at the exchange. */
export const userDefineGridFeeRate = (
  hm_order_id: string,
  set_to_exchange: boolean,
  fee_rate: string,
  requestId?: string,
): Observable<boolean> =>
  sendChange(
    `${hosts().TRADE_HOST}/order/update_grid_fee_rate`,
    { hm_order_id, set_to_exchange, fee_rate },
    { ...rawToken, once: requestId },
  ).pipe(toSuccessFlag);

/** Maker fee rate of an exchange as a fraction; `NaN` if unknown. */
export const queryExchangeFeeRate = (exchange: string, pair?: string): Observable<number> => {
  if (!checkMarketSupportV2Api(exchange))
    return queryWithBody(`${hosts().TRADE_HOST}/order/query_grid_fee_rate`, { exchange }, rawAccess).pipe(
      map((response) => toNumberOrNaN(toRecordOrEmpty(response).fee_rate)),
    );
  // At present, `checkMarketSupportV2Api` accepts only the exchange itself, so the second path is never used.
  const path = isVelkor(exchange)
    ? '/sapi/v1/fee_rate/'
    : `/${exchange}/spot/private/fee_rate/?symbol=${String(pair ?? null)}`;
  return acquireKeyResolver()
    .requestSigner.getSignRequestV2('GET', hosts().publicApiHost + path)
    .pipe(map(({ code, data }) => (code === 0 ? toNumberOrNaN(toRecordList(data)[0]?.maker) : Number.NaN)));
};

/** A fraction as text; empty if unknown. */
const rate = { read: (value: unknown) => String(toOptionalNumber(value) ?? '') };
const readFeeRates = defineRecord({ makerFeeRate: rate, takerFeeRate: rate });
export type FeeRates = ReturnType<typeof readFeeRates>;

/** Emits the value cached since the user signed in, if any, and then the current one. `keyId`: trading key of the data. */
export const cacheForSession = <Value>(keyId: string, dataKey: string, refresh: () => Observable<Value>) =>
  getDataWithCache({ keyId, dataKey, expireTime: EXPIRED_TYPE.NEVER, refresh });

export const queryVelkorFeeRate = (base: string, quote: string, keyId = ''): Observable<FeeRates> =>
  cacheForSession(keyId, `velkor_fee_rate_pair_${base}_${quote}`, () =>
    sendQuery(`${hosts().rebateHost}/user_fee`, { pair: `${base}_${quote}` }).pipe(map(readFeeRates)),
  );
