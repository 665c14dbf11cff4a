import { firstValueFrom, map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { defaultFees } from '@/account/vip/defaultFees';
import { dataOf, recordsOf, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';

/** Parts of an order's value: 0.0002 is 0.02 %. `maker` is for orders that waited. */
export interface FeeRate {
  maker: string;
  taker: string;
}

/** Which of both an order pays: each says so by itself. */
export type PaidRate = keyof FeeRate;

/** What is reckoned with until the user's own rates are known. */
export const DEFAULT_FEE_RATE: FeeRate = defaultFees.futures;

/** They change with the user's level. */
const lifetime = 10 * minute;
/** Until they are known, nobody is told what closing brings. */
const waitLimit = 30_000;

const askForAll = (pairs: string[]): Promise<Map<string, FeeRate>> => {
  const list = pairs.map((pair) => `pairs=${encodeURIComponent(pair)}`).join('&');
  return firstValueFrom(
    sendQuery(`${hosts().rebateHost}/user_fees?${list}`).pipe(
      map(
        (reply) =>
          new Map(
            recordsOf(dataOf(reply).fee_rates).flatMap((row) => {
              const [maker, taker] = [textOf(row.maker_fee_rate), textOf(row.taker_fee_rate)];
              return maker && taker ? [[String(row.pair), { maker, taker }] as const] : [];
            }),
          ),
      ),
    ),
  );
};

let gathering: { pairs: string[]; answer: Promise<Map<string, FeeRate>> } | undefined;

/** Pairs that are asked for at the same time, such as those of a list, share one request. */
const ask = async (symbol: string): Promise<FeeRate> => {
  gathering ??= {
    pairs: [],
    answer: Promise.resolve().then(() => {
      const pairs = gathering?.pairs ?? [];
      gathering = undefined;
      return askForAll(pairs);
    }),
  };
  gathering.pairs.push(symbol);
  const found = (await gathering.answer).get(symbol);
  if (!found) throw new Error(`There is no fee rate of ${symbol}`);
  return found;
};

/** `useQuery` tells whether it is known; `queries.fetch` waits for it. */
export const feeRateQuestion = (symbol: string): ServerQuery<FeeRate> => ({
  key: ['futuresFees', symbol],
  ask: () => ask(symbol),
  freshFor: lifetime,
});

/** The user's rates for a pair; nothing until they are known. A guest has none. */
export const useKnownFeeRate = (symbol: string): FeeRate | undefined => {
  const enabled = useAccountInfoUserId() !== undefined && symbol !== '';
  return useQuery({
    ...feeRateQuestion(symbol),
    enabled,
    pollEvery: (known) => (known ? lifetime : waitLimit),
  }).data;
};

/** The same for several pairs; those are missing that aren't known. */
export const useKnownFeeRates = (symbols: readonly string[]): ReadonlyMap<string, FeeRate> | undefined => {
  const pairs = [...new Set(symbols)].toSorted();
  const enabled = useAccountInfoUserId() !== undefined && pairs.length > 0;
  return useQuery({
    key: ['futuresFeesOfAll', ...pairs],
    ask: async () => {
      const rates = await Promise.allSettled(pairs.map((pair) => queries.fetch(feeRateQuestion(pair))));
      const known = pairs.flatMap((pair, i) => {
        const rate = rates[i];
        return rate?.status === 'fulfilled' ? [[pair, rate.value] as const] : [];
      });
      // One pair that is left out keeps back no other.
      if (!known.length) throw new Error(`There are no fee rates of ${pairs.join(', ')}`);
      return new Map(known);
    },
    enabled,
    pollEvery: (known) => (known && pairs.every((pair) => known.has(pair)) ? lifetime : waitLimit),
  }).data;
};

/** For what must be reckoned before they are known. */
export const useFeeRate = (symbol: string): FeeRate => useKnownFeeRate(symbol) ?? DEFAULT_FEE_RATE;
