import { firstValueFrom, map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { defaultFees } from '@/account/vip/defaultFees';
import { toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';

/** Fractions of the order value: 0.0002 is 0.02 %. `maker` applies to orders that were not filled immediately. */
export interface FeeRate {
  maker: string;
  taker: string;
}

/** The rate that applies to an order. */
export type FeeType = keyof FeeRate;

/** Default until the user's own rates are loaded. */
export const DEFAULT_FEE_RATE: FeeRate = defaultFees.futures;

/** Time until rates are requested again, as they depend on the user's level. */
const lifetime = 10 * minute;
/** Milliseconds between retries. Until rates are loaded, profits after closing aren't displayed. */
const retryInterval = 30_000;

const requestRates = (pairs: string[]): Promise<Map<string, FeeRate>> => {
  const queryParams = pairs.map((pair) => `pairs=${encodeURIComponent(pair)}`).join('&');
  return firstValueFrom(
    sendQuery(`${hosts().rebateHost}/user_fees?${queryParams}`).pipe(
      map(
        (reply) =>
          new Map(
            toRecordList(toRecordOrEmpty(reply).fee_rates).flatMap((row) => {
              const [maker, taker] = [toOptionalText(row.maker_fee_rate), toOptionalText(row.taker_fee_rate)];
              return maker && taker ? [[String(row.pair), { maker, taker }] as const] : [];
            }),
          ),
      ),
    ),
  );
};

let batch: { pairs: string[]; response: Promise<Map<string, FeeRate>> } | undefined;

/** Combines simultaneous requests, such as those of a list, into one. */
const requestRate = async (symbol: string): Promise<FeeRate> => {
  batch ??= {
    pairs: [],
    // Starts after the current code, when all simultaneous requests have added their pairs.
    response: Promise.resolve().then(() => {
      const pairs = batch?.pairs ?? [];
      batch = undefined;
      return requestRates(pairs);
    }),
  };
  batch.pairs.push(symbol);
  const feeRate = (await batch.response).get(symbol);
  if (!feeRate) throw new Error(`There is no fee rate of ${symbol}`);
  return feeRate;
};

/** Fee rates of a pair for the signed-in user. */
export const feeRateQuery = (symbol: string): ServerQuery<FeeRate> => ({
  key: ['futuresFees', symbol],
  queryFn: () => requestRate(symbol),
  staleTime: lifetime,
});

/** The user's fee rates for a pair. Undefined while loading and for guests. */
export const useKnownFeeRate = (symbol: string): FeeRate | undefined => {
  const enabled = useAccountInfoUserId() !== undefined && symbol !== '';
  return useQuery({
    ...feeRateQuery(symbol),
    enabled,
    refetchInterval: (known) => (known ? lifetime : retryInterval),
  }).data;
};

/** Fee rates of several pairs. Pairs that failed to load are missing. Undefined while loading and for guests. */
export const useKnownFeeRates = (symbols: readonly string[]): ReadonlyMap<string, FeeRate> | undefined => {
  const pairs = [...new Set(symbols)].toSorted();
  const enabled = useAccountInfoUserId() !== undefined && pairs.length > 0;
  return useQuery({
    key: ['futuresFeesOfAll', ...pairs],
    queryFn: async () => {
      const rates = await Promise.allSettled(pairs.map((pair) => queries.fetch(feeRateQuery(pair))));
      const known = pairs.flatMap((pair, i) => {
        const rate = rates[i];
        return rate?.status === 'fulfilled' ? [[pair, rate.value] as const] : [];
      });
      // Fails only if no pair has rates, so that one missing pair doesn't affect the others.
      if (!known.length) throw new Error(`There are no fee rates of ${pairs.join(', ')}`);
      return new Map(known);
    },
    enabled,
    refetchInterval: (known) => (known && pairs.every((pair) => known.has(pair)) ? lifetime : retryInterval),
  }).data;
};

/** The user's fee rates, or default ones while loading and for guests. For calculations that can't wait. */
export const useFeeRate = (symbol: string): FeeRate => useKnownFeeRate(symbol) ?? DEFAULT_FEE_RATE;
