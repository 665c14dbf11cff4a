import { DualCoinType, type DualProduct } from '@/earn/dual/terms';

/**
 * Row of the list: a title for each end date, then its products with the current price between them. `risk` is the title of the
 * products that the exchange marks as riskier, usually as their strike price is close to the market price.
 */
export type ProductRow =
  | { kind: 'risk'; end: number }
  | { kind: 'title'; end: number }
  | { kind: 'price'; end: number }
  | { kind: 'product'; product: DualProduct };

export const keyOfRow = (row: ProductRow) =>
  row.kind === 'product' ? row.product.product_id : `${row.kind} ${row.end}`;

const rowOf = (product: DualProduct): ProductRow => ({ kind: 'product', product });

/** Sorted by ascending end date, and by descending strike price within each date. */
export const productRows = (products: readonly DualProduct[], price: string | undefined): ProductRow[] => {
  // While the price is loading, its row is placed between the products that sell the base coin and those that buy it.
  const isAbove = ({ strike, dual_type }: DualProduct) =>
    price === undefined ? dual_type === DualCoinType.base : Number(strike) > Number(price);
  const sorted = products.toSorted((a, b) => Number(b.strike) - Number(a.strike));
  const ends = [...new Set(products.map(({ expire_time }) => expire_time))].toSorted((a, b) => a - b);
  return ends.flatMap((end): ProductRow[] => {
    const ofDate = sorted.filter(({ expire_time }) => expire_time === end);
    const productsOfDate = ofDate.filter(({ is_risk }) => !is_risk);
    const riskyProducts = ofDate.filter(({ is_risk }) => is_risk);
    return [
      { kind: 'title', end },
      ...productsOfDate.filter(isAbove).map(rowOf),
      { kind: 'price', end },
      ...productsOfDate.filter((product) => !isAbove(product)).map(rowOf),
      ...(riskyProducts.length ? [{ kind: 'risk', end } as const, ...riskyProducts.map(rowOf)] : []),
    ];
  });
};
