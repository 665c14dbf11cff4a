import { BehaviorSubject, concat, defer, EMPTY, exhaustMap, map, type Observable, share, timer } from 'rxjs';
import { count, defineRecord, figure, id, requireList, time } from '@/network/answer/fields';
import { EXPIRED_TYPE, getDataWithCache, getDataWithoutCache } from '@/network/cache/getDataWithCache';
import { hosts } from '@/network/request/ask';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';

const pollEvery = 30_000;

/** What holders of a perpetual pay each other at the next turn. */
const readRate = defineRecord({
  base: id(),
  quote: id(),
  funding_rate: figure(),
  next_funding_time: time(),
  /** What was paid at a turn, on average. */
  average_7days: count('average_7days'),
  average_30days: count('average_30days'),
  average_180days: count('average_180days'),
});
export type FundingRate = ReturnType<typeof readRate>;

/** One loop of requests for all who listen; it rests while nobody does. */
const publish = (path: string, dataKey: string, name: string): Observable<FundingRate[]> => {
  const latest = new BehaviorSubject<FundingRate[]>([]);
  const request = {
    keyId: 'common_data',
    dataKey,
    expireTime: EXPIRED_TYPE.NEVER,
    refresh: () =>
      Network.get({
        url: `${hosts().TRADE_HOST}${path}`,
      }).pipe(map((reply) => requireList(reply).map(readRate))),
  };
  // The known list comes outside the retries: each of its values would make them start counting anew.
  const known = getDataWithCache({ ...request, refresh: () => EMPTY });
  const fresh = defer(() => timer(0, pollEvery)).pipe(
    exhaustMap(() => requestWithRetry(() => getDataWithoutCache(request), { name })),
  );
  return concat(known, fresh).pipe(share({ connector: () => latest }));
};

/** The funding rates of the USDT-margined perpetuals: the last list at once, then every new one. */
export const FundingRatePublish$ = publish(
  '/orders/funding_fee_rates/',
  'fsa_funding_fee_rate',
  'FundingRateRequest',
);

/** The same for coin-margined perpetuals. */
export const CMFundingRatePublish$ = publish(
  '/orders/coin_margined_funding_fee_rates/',
  'cm_fsa_funding_fee_rate',
  'CMFundingRateRequest',
);
