import { map, type Observable } from 'rxjs';
import { isVelkor } from '@/market/catalogue/marketSupport';
import {
  defineRecord,
  toNumberOrNaN,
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

// Requests for the fee rates of spot trades, by which forms and grid bots calculate their profit.

/**
 * Options for older services, which expect the access token without "Bearer ". `rawToken` is enough for functions that send the
 * token by default, such as `sendQuery`.
 */
export const rawAccess = { ...rawToken, authType: AuthType.Access };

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

/** The user's maker fee rate as a fraction, either at Velkor or at another exchange where a bot trades. `NaN` if unknown. */
export const queryExchangeFeeRate = (exchange: string): Observable<number> => {
  if (!isVelkor(exchange))
    return queryWithBody(`${hosts().TRADE_HOST}/order/query_grid_fee_rate`, { exchange }, rawAccess).pipe(
      map((response) => toNumberOrNaN(toRecordOrEmpty(response).fee_rate)),
    );
  return acquireKeyResolver()
    .requestSigner.getSignRequestV2('GET', `${hosts().publicApiHost}/sapi/v1/fee_rate/`)
    .pipe(map(({ code, data }) => (code === 0 ? toNumberOrNaN(toRecordList(data)[0]?.maker) : Number.NaN)));
};

/** A fee rate: a fraction as text, such as "0.0005"; empty if unknown. */
const rate = { read: (value: unknown) => String(toOptionalNumber(value) ?? '') };
const readFeeRates = defineRecord({ makerFeeRate: rate, takerFeeRate: rate });
export type FeeRates = ReturnType<typeof readFeeRates>;

/** Emits the value cached since the user signed in, if any, and then the current one. `keyId`: trading key of the data. */
export const cacheForSession = <Value>(keyId: string, dataKey: string, refresh: () => Observable<Value>) =>
  getDataWithCache({ keyId, dataKey, expireTime: EXPIRED_TYPE.NEVER, refresh });

/** Fee rates of a pair at Velkor, the app's own exchange. */
export const queryVelkorFeeRate = (base: string, quote: string, keyId = ''): Observable<FeeRates> =>
  cacheForSession(keyId, `velkor_fee_rate_pair_${base}_${quote}`, () =>
    sendQuery(`${hosts().rebateHost}/user_fee`, { pair: `${base}_${quote}` }).pipe(map(readFeeRates)),
  );
