import { map } from 'rxjs';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { requireProducts } from '@/earn/dual/DCMV2';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { isStrikeAtOrBeyond } from '@/earn/dual/strategies/rules';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct, type DualProductRecord } from '@/earn/dual/terms';
import { earnService } from '@/earn/requests/olderService';
import type { ServerQuery } from '@/network/query/cache';

const { ask: queryDual } = earnService('dual');

/** `quote`: currency of the prices, such as US dollars. `currency`: the quote coin that is invested or paid out. */
type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency' | 'dual_type'>;

/** Search criteria. Ratios are fractions. */
interface Search extends Pair {
  /** Target price. */
  strike?: string;
  /** Minimum distance from the current price, for strategies without a target price. */
  bound_min?: string;
  /** Minimum yearly rate. */
  target_min?: string;
  /** Maximum term in days. */
  longest_period?: number;
}
const search = (query: Search) => queryDual('products/select/', { ...query }).pipe(map(requireProducts));

/** Finds products for a target price or a distance from the market price, best first. */
export const fixPriceApi = {
  querySelectProducts: search,
  /** The same request, for bots, which start with the first product. */
  querySelectBotProducts: search,
};

/**
 * Products with which a bot can start, best first. The inputs are part of the key, so that changed inputs never show old
 * products.
 */
export const strategyProducts = (
  kind: DCAutoSubOrderType,
  { base, quote, currency, dual_type }: Pair,
  inputs: Inputs,
): ServerQuery<DualProduct[]> => {
  const pair = { base, quote, currency, dual_type };
  return {
    key: ['earnDual', 'forStrategy', kind, pair, inputs],
    queryFn: () => {
      const { buy_price, price_limit, buy_bound_min, bound_min, target_min, longest_period } =
        strategies[kind].confOf(inputs);
      // Target prices. For other strategies, `buy_price` and `price_limit` are a limit: `highestPrice`, which is checked below.
      const strikes: Partial<Record<DCAutoSubOrderType, string>> = { cycle_buy: buy_price, price_limit };
      const { highestPrice } = inputs;
      return fixPriceApi
        .querySelectBotProducts({
          ...pair,
          strike: strikes[kind],
          // The server rejects empty limits. `confOf` returns them for limits that can be set later.
          bound_min: buy_bound_min ?? (bound_min || undefined),
          target_min: target_min || undefined,
          longest_period,
        })
        .pipe(
          // The search has no parameter for the highest price at which the user buys.
          map((products) =>
            dual_type === DualCoinType.currency && highestPrice
              ? // `undefined`: this rule doesn't use the market price.
                products.filter((product) => isStrikeAtOrBeyond(product, highestPrice, undefined))
              : products,
          ),
        );
    },
  };
};
