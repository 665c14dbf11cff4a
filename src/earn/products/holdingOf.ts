import type { EarnBalance, EarnPart, EarnProduct } from '@/earn/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Invested amount of a part that can be redeemed. `invested_amount` also contains the profit that the user hasn't collected yet,
 * which can't be redeemed. A missing profit counts as 0.
 */
export const principalOf = ({ invested_amount, unclaimed_profit = '0' }: EarnPart): SafeDecimal =>
  SafeDecimal.max(0, new SafeDecimal(orNaN(invested_amount)).minus(unclaimed_profit));

/**
 * Invested amount of a product or part. Parts of a composite product, recognisable by `parent_composite_group_id`, must have an
 * amount: it is NaN if missing. Other products without an amount have the sum of their parts, which is 0 if there are none.
 */
const investedAmountOf = (product: EarnPart & EarnProduct): SafeDecimal => {
  const { invested_amount, parent_composite_group_id: parentGroup, composite_products: parts = [] } = product;
  return invested_amount === undefined && parentGroup === undefined
    ? SafeDecimal.sum(0, ...parts.map(principalOf))
    : principalOf(product);
};

/** The user's holding. Composite products and their parts can lack a balance, so it is read from the product then. */
export const holdingOf = (product: EarnPart, balances: ReadonlyMap<string, EarnBalance>): EarnBalance => {
  const { product_id, coin } = product;
  return balances.get(product_id) ?? { product_id, coin, amount: investedAmountOf(product).toFixed() };
};
