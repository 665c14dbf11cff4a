import { compareFigures } from '@/earn/products/compareFigures';
import { earnKinds } from '@/earn/products/earnKinds';
import type { EarnBalance, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SortMethod, type Sorting } from '@/market/selection/sorting';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** What savings can be sorted by: their coin, what they bring, and what the user has in them. */
export const SortKey = { coin: 'coin', yesterdayApr: 'yesterday_apr', asset: 'asset' } as const;
export type SortKey = (typeof SortKey)[keyof typeof SortKey];

/** The user's own money first. */
export const DEFAULT_SORT_METHOD: Sorting<SortKey> = { key: SortKey.asset, method: SortMethod.desc };

interface Known {
  tag: StakingModuleTag;
  holdings?: ReadonlyMap<string, EarnBalance>;
  /** Of a coin, in US dollars: amounts of different coins can't be compared. */
  priceOf: (coin: string) => Numeric | undefined;
}

/** Products that are alike in this follow by what they bring. */
export const sortSavings = (
  products: readonly EarnProduct[],
  { key, method }: Sorting<SortKey>,
  { tag, holdings, priceOf }: Known,
): EarnProduct[] => {
  const rateOf = (product: EarnProduct) => earnKinds[tag].yearlyRate(product);
  const worthOf = ({ product_id, coin }: EarnProduct) => {
    const held = holdings?.get(product_id);
    // What isn't in the list isn't held.
    return held ? new SafeDecimal(held.amount).times(orNaN(priceOf(coin))) : holdings && 0;
  };
  const compare = {
    [SortKey.coin]: (a: EarnProduct, b: EarnProduct) => a.coin.localeCompare(b.coin),
    [SortKey.yesterdayApr]: (a: EarnProduct, b: EarnProduct) => compareFigures(rateOf(a), rateOf(b)),
    [SortKey.asset]: (a: EarnProduct, b: EarnProduct) => compareFigures(worthOf(a), worthOf(b)),
  }[key];
  const direction = { asc: 1, desc: -1, unknown: 0 }[method];
  return products.toSorted((a, b) => direction * compare(a, b) || compareFigures(rateOf(b), rateOf(a)));
};
