import { DualCoinType, type DualProduct } from '@/earn/dual/terms';

/** A part of the list: what ends together, with the price between what is above it and what is below. */
export type ProductRow =
  | { kind: 'title'; end: number }
  | { kind: 'price'; end: number }
  | { kind: 'product'; product: DualProduct };

export const keyOfRow = (row: ProductRow) =>
  row.kind === 'product' ? row.product.product_id : `${row.kind} ${row.end}`;

const rowOf = (product: DualProduct): ProductRow => ({ kind: 'product', product });

/** The soonest end first; each with its highest strike price on top, as prices are drawn. */
export const productRows = (products: readonly DualProduct[], price: string | undefined): ProductRow[] => {
  // Until the price is known it stands where it is looked for: between selling higher and buying lower.
  const isAbove = ({ strike, dual_type }: DualProduct) =>
    price === undefined ? dual_type === DualCoinType.base : Number(strike) > Number(price);
  const sorted = products.toSorted((a, b) => Number(b.strike) - Number(a.strike));
  const ends = [...new Set(products.map(({ expire_time }) => expire_time))].toSorted((a, b) => a - b);
  return ends.flatMap((end): ProductRow[] => {
    const together = sorted.filter(({ expire_time }) => expire_time === end);
    return [
      { kind: 'title', end },
      ...together.filter(isAbove).map(rowOf),
      { kind: 'price', end },
      ...together.filter((product) => !isAbove(product)).map(rowOf),
    ];
  });
};
