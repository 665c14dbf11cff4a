import { map } from 'rxjs';
import type { DCAutoSubOrderType, DualAutoConf } from '@/earn/dual/bot/autoTerms';
import { requireProducts } from '@/earn/dual/productGroups';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { isStrikeAtOrBeyond } from '@/earn/dual/strategies/rules';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct, type DualProductRecord } from '@/earn/dual/terms';
import { earnService } from '@/earn/requests/olderService';
import type { ServerQuery } from '@/network/query/cache';

// Searches dual investments for a target price. Each of them buys or sells a coin at a fixed price if the market has reached it at
// the end. Dual bots make one after another.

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

/** The target price of a bot. Other strategies have none: they use the same fields for the highest price at which they buy. */
const targetPriceOf = (kind: DCAutoSubOrderType, { buy_price, price_limit }: DualAutoConf) => {
  if (kind === 'cycle_buy') return buy_price;
  return kind === 'price_limit' ? price_limit : undefined;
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
      const conf = strategies[kind].confOf(inputs);
      const { buy_bound_min, bound_min, target_min, longest_period } = conf;
      const { highestPrice } = inputs;
      return fixPriceApi
        .querySelectBotProducts({
          ...pair,
          strike: targetPriceOf(kind, conf),
          // Only the strategy `adv_cycle_buy` has a `buy_bound_min`. Empty limits, which the user can still set later, are left
          // out, as the server rejects them.
          bound_min: buy_bound_min ?? (bound_min || undefined),
          target_min: target_min || undefined,
          longest_period,
        })
        .pipe(
          map((products) => {
            // The search has no parameter for the highest price at which the user buys.
            if (dual_type !== DualCoinType.currency || !highestPrice) return products;
            // `undefined`: this rule doesn't use the market price.
            return products.filter((product) => isStrikeAtOrBeyond(product, highestPrice, undefined));
          }),
        );
    },
  };
};
