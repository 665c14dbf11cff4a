import { isProductAutoRebalancing } from '@/earn/products/attributes';
import { maxRedemptionFee } from '@/earn/products/redemptionFees';
import type { EarnProduct } from '@/earn/terms';
import { type PortfolioPart, sumOf } from './parts';

/** The fee for redeeming a part decreases with the time since the last investment in it. */
export interface InvestmentTimes {
  /** Time of the last investment in each part in milliseconds, by product id. The full fee applies to parts without one. */
  investmentTimes?: ReadonlyMap<string, number>;
  now: number;
}

/** Maximum fee for redeeming amounts from several parts of a portfolio. */
export const maxFeeOfParts = (
  lines: readonly { part: PortfolioPart; amount: string }[],
  { investmentTimes, now }: InvestmentTimes,
) =>
  sumOf(
    lines.map(({ part: { product }, amount }) =>
      maxRedemptionFee(product, amount, { lastInvested: investmentTimes?.get(product.product_id), now }),
    ),
  );

/**
 * Time of the last investment in each part. If the exchange rebalances the portfolio automatically, the latest one counts for
 * all parts.
 */
export const effectiveInvestmentTimes = (
  { attributes, composite_products: parts = [] }: EarnProduct,
  timesByProduct: InvestmentTimes['investmentTimes'],
): InvestmentTimes['investmentTimes'] => {
  if (!timesByProduct || !isProductAutoRebalancing(attributes)) return timesByProduct;
  const ids = parts.map(({ product_id }) => product_id);
  const times = ids.flatMap((id) => timesByProduct.get(id) ?? []);
  return new Map(times.length ? ids.map((id) => [id, Math.max(...times)]) : []);
};
