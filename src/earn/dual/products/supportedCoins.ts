import { map } from 'rxjs';
import { DCAutoApi, type SupportedPair } from '@/earn/dual/bot/autoRequests';
import { DCMV2 } from '@/earn/dual/DCMV2';
import type { DualProduct } from '@/earn/dual/terms';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** Pairs for which bots can be created, with the coins that can be invested in each. `isV2` selects the newer host. */
export const useDualAutoSupportsCoins = (isV2 = true) =>
  useQuery<readonly SupportedPair[]>({
    key: ['earnDual', 'supportedCoins', isV2],
    queryFn: () => DCAutoApi.config(isV2).pipe(map(({ support_coins }) => support_coins)),
  });

/** Coins for which a product's base coin can be sold or bought, such as USDT for BTC. Empty while loading. */
export const investCoinsOf = (
  supported: readonly SupportedPair[] | undefined,
  { base, quote }: Pick<DualProduct, 'base' | 'quote'>,
): readonly string[] =>
  supported?.find((pair) => pair.base === base && pair.quote === quote)?.currencies ?? [];

/**
 * Finds the product with the same base coin, strike price and end, but with another coin (`currency`) for which the base coin is
 * sold or bought. Undefined if there is none. `quote` is not that coin, but the currency of the index price.
 */
export const counterpartOf = (
  { base, quote, dual_type, strike, expire_time }: DualProduct,
  currency: string,
): ServerQuery<DualProduct | undefined> => ({
  key: ['earnDual', 'counterpart', base, quote, dual_type, strike, expire_time, currency],
  queryFn: () =>
    DCMV2.queryProductsV2({
      base,
      quote,
      currency,
      dual_type,
      // Products that end within a day from this time.
      start_time: expire_time,
      timespan: 1,
      min_strike: Number(strike),
      max_strike: Number(strike),
    }).pipe(map(([first]) => first)),
});
