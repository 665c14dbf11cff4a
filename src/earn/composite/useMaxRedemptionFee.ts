import { earnProducts } from '@/earn/products/productQueries';
import { maxRedemptionFee } from '@/earn/products/redemptionFees';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { lastInvestments } from './compositeQueries';
import { effectiveInvestmentTimes } from './maxFeeOfParts';

/**
 * Maximum fee for redeeming an amount from a flexible product. The fee rate decreases with the time since the last investment.
 * Undefined while loading; the full fee if that time can't be loaded.
 */
export const useMaxRedemptionFee = (
  tag: StakingModuleTag,
  product: EarnProduct,
  amount: Numeric,
): SafeDecimal | undefined => {
  const { product_id: id, redeem_fees: fees = [] } = product;
  const enabled = fees.length > 0;
  const { data: products, isLoading: areProductsLoading } = useQuery({ ...earnProducts(tag), enabled });
  // If the exchange rebalances a portfolio, an investment in one part counts for all: see `effectiveInvestmentTimes`.
  const hasThisPart = ({ composite_products: parts = [] }: EarnProduct) =>
    parts.some(({ product_id }) => product_id === id);
  const portfolio = products?.find(hasThisPart);
  const ids = portfolio?.composite_products?.map(({ product_id }) => product_id) ?? [id];
  const { data: timesByProduct, isLoading } = useQuery({
    ...lastInvestments(ids, tag),
    enabled: enabled && !areProductsLoading,
  });
  if (areProductsLoading || isLoading) return undefined;
  const investmentTimes = effectiveInvestmentTimes(portfolio ?? product, timesByProduct);
  return maxRedemptionFee(product, amount, { lastInvested: investmentTimes?.get(id), now: now() });
};
