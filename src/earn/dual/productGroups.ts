import { type Data, definePartialRecord, requireList, text, toRecordList } from '@/network/answer/fields';
import { filterProduct as withCalculatedRates } from './products/annualized';
import { type DualCoinType, type DualProduct, readProducts, side } from './terms';

// A dual investment pays back the invested coin with interest, or converted to the other coin of a pair at a fixed price. The
// server groups these products by pair, and by the coin that the user invests.

export interface DualPair {
  /** The coin that is sold or bought at the fixed price, such as BTC. */
  base: string;
  /** Currency of the index price, such as "USDXO" for US dollars. Not the coin that pays for `base`: see `currency`. */
  quote: string;
  /** The coin that pays for `base`, such as USDT. */
  currency: string;
}
export interface DualGroup extends DualPair {
  /** Whether the user invests `base` or `currency`. */
  dual_type: DualCoinType;
}
export const readPair = definePartialRecord({
  base: text(),
  quote: text(),
  currency: text(),
  dual_type: side(),
});

/** Products of one group that the exchange suggests. */
export interface TakeProfitGroup extends Partial<DualGroup> {
  smart_list?: DualProduct[];
}
/** Pair and invested coin for which the server offers products. The products themselves are requested separately. */
export interface DualShowGroup extends Partial<DualGroup> {
  /** Position of the group in lists. */
  sort: number;
}
/** A section of the list of popular products. */
export interface HotSection extends Partial<DualGroup> {
  products?: DualProduct[];
}

/** Parses products, and adds their calculated rates. */
export const productsIn = (products: unknown): DualProduct[] =>
  readProducts(products).map((product) => withCalculatedRates(product));
/** Throws if the response has no list, whereas `productsIn` returns an empty one. */
export const requireProducts = (response: unknown) => productsIn(requireList(response, 'products'));

/** Whether the pair and the invested coin are known. */
export const isCompleteGroup = <Group extends Partial<DualGroup>>(group: Group): group is Group & DualGroup =>
  Boolean(group.base && group.quote && group.currency && group.dual_type);
/**
 * Adds `products` to the group that the server has sent with them. If the group's pair is missing, the products are grouped
 * by the pairs and invested coins in their own records.
 */
export const groupsWithPairs = (
  group: Data,
  products: DualProduct[],
): (Partial<DualGroup> & { products: DualProduct[] })[] => {
  const pair = readPair(group);
  if (isCompleteGroup(pair) || !products.length) return [{ ...pair, products }];
  const keyOf = (eachProduct: DualGroup) =>
    [eachProduct.base, eachProduct.quote, eachProduct.currency, eachProduct.dual_type].join(' ');
  return [...Map.groupBy(products, keyOf).values()].map((productsOfGroup) => ({
    ...readPair(productsOfGroup[0]),
    products: productsOfGroup,
  }));
};
export const parseSuggestedGroups = ({ groups }: Data): TakeProfitGroup[] =>
  toRecordList(groups).flatMap((group) =>
    groupsWithPairs(group, productsIn(group.smart_list)).map(({ products, ...pair }) => ({
      ...pair,
      smart_list: products,
    })),
  );
