/*
 * Asks the servers about the state of pairs, coins that can be transferred and trading fees, and
 * turns loose replies into small typed values. Questions about pairs and coins go out without
 * authentication, while those about fees choose their route by market. How a failure shows differs
 * from query to query: some pass it on, others answer with a default.
 */
import { catchError, map, type Observable, of } from 'rxjs';
import { EXPIRED_TYPE, getDataWithCache } from '@/network/cache/getDataWithCache';
import { AuthType } from '@/network/request/AuthType';
import { acquireKeyResolver } from '../keyResolver';
import { displayOf } from '../orders/displayOf';
import { type Data, numberOf, recordsOf } from '../orders/fields';
import { question, askWithBody, sendChange, hosts, rawToken, worked } from '../requests';
import { checkMarketSupportV2Api, isVelkor } from './marketSupport';

// What forms ask of the markets before they act.

const openly = { authType: AuthType.None };
/**
 * The authType stands last so that it overrides one the spread may bring.
 */
export const rawAccess = { ...rawToken, authType: AuthType.Access };

export interface SymbolState {
  base: string;
  quote: string;
  baseDisplay: string;
  /** 0 for a healthy pair. */
  status: number;
}

/**
 * "BTC/USDT" becomes base BTC and quote USDT. A missing or unreadable state becomes 0, the same
 * number as a healthy pair.
 */
const toState = ({ symbol, state }: Data): SymbolState => {
  const [base = '', quote = ''] = String(symbol ?? '').split('/');
  return { base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: numberOf(state) };
};

/**
 * A failed request doesn't reach the caller as an error: it gives the asked pair back with status
 * 0. The list query below passes its failure on.
 */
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

/**
 * A reply that is no list gives an empty one, and elements that are no records are dropped.
 */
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

/**
 * The optional once travels with the request options, not in the body.
 */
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
  // Outside markets are asked by exchange alone, so pair has no effect on this route.
  if (!checkMarketSupportV2Api(exchange))
    return askWithBody<Data>(`${hosts().TRADE_HOST}/order/query_grid_fee_rate`, { exchange }, rawAccess).pipe(
      map(({ fee_rate }) => numberOf(fee_rate)),
    );
  const path = isVelkor(exchange)
    ? '/sapi/v1/fee_rate/'
    : `/${exchange}/spot/private/fee_rate/?symbol=${String(pair ?? null)}`;
  // A reply with a code other than 0, or without a first record, gives 0, so a caller can't tell
  // it from a market that charges nothing.
  return acquireKeyResolver()
    .requestSigner.getSignRequestV2<Data[]>('GET', hosts().publicApiHost + path)
    .pipe(map(({ code, data }) => (code === 0 ? numberOf(data?.[0]?.maker) : 0)));
};

/**
 * The rates are text here, whereas queryExchangeFeeRate gives a number.
 */
export interface FeeRates {
  makerFeeRate: string;
  takerFeeRate: string;
}

/**
 * The cached answer doesn't expire with time, so dataKey must name whatever the answer depends on
 * besides keyId; otherwise two different questions would share one answer.
 */
export const forRun = <Value>(keyId: string, dataKey: string, refresh: () => Observable<Value>) =>
  getDataWithCache({ keyId, dataKey, expireTime: EXPIRED_TYPE.NEVER, refresh });

/**
 * BTC and USDT ask for the pair BTC_USDT, and both coins are in the cache key, so pairs don't mix.
 */
export const queryVelkorFeeRate = (base: string, quote: string, keyId = ''): Observable<FeeRates> =>
  forRun(keyId, `velkor_fee_rate_pair_${base}_${quote}`, () =>
    question<Data>(`${hosts().rebateHost}/user_fee`, { pair: `${base}_${quote}` }).pipe(
      map(({ maker_fee_rate, taker_fee_rate }) => ({
        makerFeeRate: String(maker_fee_rate),
        takerFeeRate: String(taker_fee_rate),
      })),
    ),
  );
