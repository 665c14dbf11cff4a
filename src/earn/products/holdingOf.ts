import type { EarnBalance, EarnPart, EarnProduct } from '@/earn/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Invested amount of a part that can be redeemed. `invested_amount` also contains the profit that the user hasn't claimed yet,
 * which can't be redeemed. A missing profit counts as 0.
 */
export const principalOf = ({ invested_amount, unclaimed_profit = '0' }: EarnPart): SafeDecimal =>
  SafeDecimal.max(0, new SafeDecimal(orNaN(invested_amount)).minus(unclaimed_profit));

/** Invested amount of a product or part, as its own record contains it. `NaN` for parts without an amount. */
const investedAmountOf = (product: EarnPart & EarnProduct): SafeDecimal => {
  const isPart = product.parent_composite_group_id !== undefined;
  if (isPart || product.invested_amount !== undefined) return principalOf(product);
  // The amount of a portfolio is the sum of its parts. Products without parts and amount have no investment.
  const { composite_products: parts = [] } = product;
  return SafeDecimal.sum(0, ...parts.map(principalOf));
};

/** The user's holding of a product. If `balances` lacks it, as for portfolios and their parts, it is read from the product. */
export const holdingOf = (product: EarnPart, balances: ReadonlyMap<string, EarnBalance>): EarnBalance => {
  const { product_id, coin } = product;
  return balances.get(product_id) ?? { product_id, coin, amount: investedAmountOf(product).toFixed() };
};
