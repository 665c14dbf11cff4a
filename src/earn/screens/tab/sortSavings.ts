import { compareNumbers } from '@/earn/products/compareNumbers';
import { earnKinds } from '@/earn/products/earnKinds';
import type { EarnBalance, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** Sort keys of savings: coin, rate, and the value of the user's holding. */
export const SortKey = { coin: 'coin', yesterdayApr: 'yesterday_apr', asset: 'asset' } as const;
export type SortKey = (typeof SortKey)[keyof typeof SortKey];

/** Products with the user's money come first. */
export const DEFAULT_SORT_METHOD: Sorting<SortKey> = { key: SortKey.asset, method: SortMethod.desc };

interface SortData {
  tag: StakingModuleTag;
  holdings?: ReadonlyMap<string, EarnBalance>;
  /** Price of a coin in USD, to compare amounts of different coins. */
  priceOf: (coin: string) => Numeric | undefined;
}

/** Equal products are sorted by descending rate. With the method `unknown`, all products count as equal. */
export const sortSavings = (
  products: readonly EarnProduct[],
  { key, method }: Sorting<SortKey>,
  { tag, holdings, priceOf }: SortData,
): EarnProduct[] => {
  const rateOf = (product: EarnProduct) => earnKinds[tag].yearlyRate(product);
  const valueOfHolding = ({ product_id, coin }: EarnProduct) => {
    // Undefined while loading.
    if (!holdings) return undefined;
    const holding = holdings.get(product_id);
    return holding ? new SafeDecimal(holding.amount).times(orNaN(priceOf(coin))) : 0;
  };
  const compare = {
    [SortKey.coin]: (a: EarnProduct, b: EarnProduct) => a.coin.localeCompare(b.coin),
    [SortKey.yesterdayApr]: (a: EarnProduct, b: EarnProduct) => compareNumbers(rateOf(a), rateOf(b)),
    [SortKey.asset]: (a: EarnProduct, b: EarnProduct) => compareNumbers(valueOfHolding(a), valueOfHolding(b)),
  }[key];
  const direction = { asc: 1, desc: -1, unknown: 0 }[method];
  return products.toSorted((a, b) => direction * compare(a, b) || compareNumbers(rateOf(b), rateOf(a)));
};
