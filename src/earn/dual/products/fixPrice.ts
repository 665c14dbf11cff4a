import { map } from 'rxjs';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { promisedProducts } from '@/earn/dual/DCMV2';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { reaches } from '@/earn/dual/strategies/rules';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct, type DualProductRecord } from '@/earn/dual/terms';
import { earnService } from '@/earn/requests/olderService';
import type { Question } from '@/network/query/cache';

const { ask } = earnService('dual');

type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'>;

/** What a user has in mind. Shares are fractions. */
interface Search extends Pair {
  /** A price, or how far from today's it shall lie at least. */
  strike?: string;
  bound_min?: string;
  /** Of the yearly rate. */
  target_min?: string;
  /** Days. */
  longest_period?: number;
}
const search = (query: Search) => ask('products/select/', { ...query }).pipe(map(promisedProducts));

/** Finds products for a price that the user has in mind, the best first. */
export const fixPriceApi = {
  querySelectProducts: search,
  /** For a bot, which takes the first. */
  querySelectBotProducts: search,
};

/**
 * What a bot can begin with, the best first. An answer belongs to its inputs: whoever changes one never sees the products of
 * the old ones.
 */
export const strategyProducts = (
  kind: DCAutoSubOrderType,
  { base, quote, currency, dual_type }: Pair,
  inputs: Inputs,
): Question<DualProduct[]> => {
  const pair = { base, quote, currency, dual_type };
  return {
    key: ['earnDual', 'forStrategy', kind, pair, inputs],
    ask: () => {
      const { buy_price, price_limit, buy_bound_min, bound_min, target_min, longest_period } =
        strategies[kind].confOf(inputs);
      const strikes: Partial<Record<DCAutoSubOrderType, string>> = { cycle_buy: buy_price, price_limit };
      const { highestPrice } = inputs;
      const find = strategies[kind].isCycle ? fixPriceApi.querySelectBotProducts : search;
      return find({
        ...pair,
        strike: strikes[kind],
        // Without a limit there is nothing to look by.
        bound_min: buy_bound_min ?? (bound_min || undefined),
        target_min: target_min || undefined,
        longest_period,
      }).pipe(
        map((products) =>
          dual_type === DualCoinType.currency && highestPrice
            ? products.filter((product) => reaches(product, highestPrice, undefined))
            : products,
        ),
      );
    },
  };
};
