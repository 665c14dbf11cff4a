import { catchError, forkJoin, map, of } from 'rxjs';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { emptyListReason } from '@/earn/dual/dualQueries';
import type { DualPair, TakeProfitGroup } from '@/earn/dual/productGroups';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import type { ServerQuery } from '@/network/query/cache';

// Products of a pair, for both of its coins.

/** `quote` is the currency of the index price, `currency` the coin for which `base` is exchanged. */
export const isSamePair = (pairA: Partial<DualPair>, pairB: Partial<DualPair>) =>
  pairA.base === pairB.base && pairA.quote === pairB.quote && pairA.currency === pairB.currency;

/** The distinct pairs of some groups, in their order. */
export const pairsOf = (groups: readonly DualPair[]): DualPair[] =>
  groups.filter((group, index) => groups.findIndex((otherGroup) => isSamePair(otherGroup, group)) === index);

/** Products of one side. Empty if it is sold out ("notEnoughQuote"), so that the other side is still shown. */
const queryOneSide = (pair: DualPair, dual_type: DualCoinType) =>
  DCMV2.queryProductsV2({ ...pair, dual_type }).pipe(
    catchError((error: unknown) => {
      if (emptyListReason(error) === 'notEnoughQuote') return of<DualProduct[]>([]);
      throw error;
    }),
  );

/** Only sends the fields of the pair: callers also pass whole groups, which `pairsOf` returns. */
const queryBothSides = ({ base, quote, currency }: DualPair) =>
  forkJoin(Object.values(DualCoinType).map((type) => queryOneSide({ base, quote, currency }, type))).pipe(
    map((sides) => sides.flat()),
  );

/** Products of some pairs, for selling higher and for buying lower. */
export const pairProducts = (pairs: readonly DualPair[]): ServerQuery<DualProduct[]> => ({
  key: ['earnDual', 'pairs', ...pairs.map(({ base, quote, currency }) => `${base} ${quote} ${currency}`)],
  queryFn: () =>
    pairs.length
      ? forkJoin(pairs.map(queryBothSides)).pipe(map((productLists) => productLists.flat()))
      : of([]),
});

/** Products suggested by the exchange, by pair. */
export const suggestedGroups: ServerQuery<TakeProfitGroup[]> = {
  key: ['earnDual', 'suggested'],
  queryFn: () => DCMV2.queryTakeProfitProductsV2().pipe(map(({ groups }) => groups)),
};

/** Lowest and highest suggested strike price of a pair, `undefined` without suggestions. */
export const suggestedStrikes = (groups: readonly TakeProfitGroup[], pair: DualPair) => {
  const strikes = groups
    .filter((group) => isSamePair(group, pair))
    .flatMap(({ smart_list = [] }) => smart_list.map(({ strike }) => strike))
    .toSorted((a, b) => Number(a) - Number(b));
  return { minStrike: strikes[0], maxStrike: strikes.at(-1) };
};
