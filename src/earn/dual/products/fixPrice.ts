import { map } from 'rxjs';
import type { DCAutoSubOrderType, DualAutoConf } from '@/earn/dual/bot/autoTerms';
import { requireProducts } from '@/earn/dual/productGroups';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct, type DualProductRecord } from '@/earn/dual/terms';
import { earnService } from '@/earn/requests/olderService';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';

// Searches for dual investments ("products"). Each of them buys or sells a coin at a fixed price, the strike, if the market has
// reached it at the end. Dual bots make one such investment after another, by a strategy that the user has selected.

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
 * The price at which a bot buys or sells, if its strategy has one. The strategies `adv_cycle_buy` and `price_limit_market_bound` use
 * the same fields for something else: the highest price at which they buy.
 */
const targetPriceOf = (kind: DCAutoSubOrderType, { buy_price, price_limit }: DualAutoConf) => {
  if (kind === 'cycle_buy') return buy_price;
  if (kind === 'price_limit') return price_limit;
  return undefined;
};

/** Minimum distance from the market price, if the strategy has one. */
const minDistanceOf = (kind: DCAutoSubOrderType, { buy_bound_min, bound_min }: DualAutoConf) =>
  kind === 'adv_cycle_buy' ? buy_bound_min : bound_min;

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
      const { highestPrice } = inputs;
      return fixPriceApi
        .querySelectBotProducts({
          ...pair,
          strike: targetPriceOf(kind, conf),
          // Empty limits are left out (`|| undefined`), as the server rejects them.
          bound_min: minDistanceOf(kind, conf) || undefined,
          target_min: conf.target_min || undefined,
          longest_period: conf.longest_period,
        })
        .pipe(
          map((products) => {
            const isPurchase = dual_type === DualCoinType.currency;
            if (!isPurchase || !highestPrice) return products;
            // The search has no parameter for the highest price at which the user buys.
            return products.filter(({ strike }) => new SafeDecimal(strike).lessThanOrEqualTo(highestPrice));
          }),
        );
    },
  };
};
