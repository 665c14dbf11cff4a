import { BehaviorSubject, concat, defer, EMPTY, exhaustMap, map, type Observable, share, timer } from 'rxjs';
import { defineRecord, id, numberOrNaN, numberOrUndefined, requireList, time } from '@/network/answer/fields';
import { EXPIRED_TYPE, getDataWithCache, getDataWithoutCache } from '@/network/cache/getDataWithCache';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** Milliseconds. */
const pollInterval = 30_000;

/** Funding rate of a perpetual. */
const readRate = defineRecord({
  base: id(),
  quote: id(),
  /** As a fraction: 0.0001 is 0.01%. */
  funding_rate: numberOrNaN(),
  next_funding_time: time(),
  /** Averages of past funding rates, also as fractions. */
  average_7days: numberOrUndefined(),
  average_30days: numberOrUndefined(),
  average_180days: numberOrUndefined(),
});
export type FundingRate = ReturnType<typeof readRate>;

/**
 * Polls funding rates while there are subscribers, with one loop for all of them. `dataKey` is their key in the cache, `name`
 * appears in logs.
 */
const createRateStream = (path: string, dataKey: string, name: string): Observable<FundingRate[]> => {
  /** Emits the last list to each new subscriber, even if there were none for a while. */
  const latest = new BehaviorSubject<FundingRate[]>([]);
  const request = {
    keyId: 'common_data',
    dataKey,
    expireTime: EXPIRED_TYPE.NEVER,
    refresh: () =>
      Network.get({
        url: `${hosts().TRADE_HOST}${path}`,
      }).pipe(map((response) => requireList(response).map(readRate))),
  };
  // Emits the cached list, if any, without a request.
  const cached = getDataWithCache({ ...request, refresh: () => EMPTY });
  // Doesn't read the cache: `requestWithRetry` would count a cached list as a success, and not wait longer after each failure.
  const polled = defer(() => timer(0, pollInterval)).pipe(
    exhaustMap(() => requestWithRetry(() => getDataWithoutCache(request), { name })),
  );
  return concat(cached, polled).pipe(share({ connector: () => latest }));
};

/** Funding rates of USDT-margined perpetuals. Emits the last list immediately (empty at first), then each new one. */
export const FundingRatePublish$ = createRateStream(
  '/orders/funding_fee_rates/',
  'fsa_funding_fee_rate',
  'FundingRateRequest',
);

/** Funding rates of coin-margined perpetuals. `base` is "BTC.CMSWAP" and `quote` "USD", unlike in the catalogue. */
export const CMFundingRatePublish$ = createRateStream(
  '/orders/coin_margined_funding_fee_rates/',
  'cm_fsa_funding_fee_rate',
  'CMFundingRateRequest',
);
