import { isProductAutoRebalancing } from '@/earn/products/attributes';
import { costOf } from '@/earn/products/leavingFees';
import type { EarnProduct } from '@/earn/terms';
import { type Part, sumOf } from './parts';

export interface Times {
  /** When money last went into each part. */
  since?: ReadonlyMap<string, number>;
  now: number;
}

/** What leaving some parts can cost at most. */
export const leavingCost = (lines: readonly { part: Part; amount: string }[], { since, now }: Times) =>
  sumOf(
    lines.map(({ part: { product }, amount }) =>
      costOf(product, amount, { lastInvested: since?.get(product.product_id), now }),
    ),
  );

/** When money came into each part. Where the app moves it around, all of it is as new as what came in last. */
export const agesIn = (
  { attributes, composite_products: parts = [] }: EarnProduct,
  invested: Times['since'],
): Times['since'] => {
  if (!invested || !isProductAutoRebalancing(attributes)) return invested;
  const ids = parts.map(({ product_id }) => product_id);
  const times = ids.flatMap((id) => invested.get(id) ?? []);
  return new Map(times.length ? ids.map((id) => [id, Math.max(...times)]) : []);
};
