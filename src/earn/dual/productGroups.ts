import { type Data, definePartialRecord, requireList, text, toRecordList } from '@/network/answer/fields';
import { filterProduct as withCalculatedRates } from './products/annualized';
import { type DualCoinType, type DualProduct, readProducts, side } from './terms';

// Products as the server groups them: by pair, and by the coin that the user invests.

/** `quote` is the currency of the index price, such as US dollars, and `currency` the coin for which `base` is exchanged. */
export interface DualPair {
  base: string;
  quote: string;
  currency: string;
}
/** Products of a pair are grouped by the coin that the user invests. */
export interface DualGroup extends DualPair {
  dual_type: DualCoinType;
}
export const readPair = definePartialRecord({
  base: text(),
  quote: text(),
  currency: text(),
  dual_type: side(),
});

/** Suggested products of one pair and side. */
export interface TakeProfitGroup extends Partial<DualGroup> {
  smart_list?: DualProduct[];
}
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

/** Whether the pair and the side are known. */
export const isCompleteGroup = <Group extends Partial<DualGroup>>(group: Group): group is Group & DualGroup =>
  Boolean(group.base && group.quote && group.currency && group.dual_type);
/** The group as reported by the server. If its pair is missing, its products are grouped by their own pairs and sides. */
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
