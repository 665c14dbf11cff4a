import type { EarnBalance, EarnPart, EarnProduct } from '@/earn/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * What has been put into a part, which tells that itself. It counts its profit as invested until that is collected, but only
 * what was put in can leave. A part that tells no profit has none.
 */
export const principalOf = ({ invested_amount, unclaimed_profit = '0' }: EarnPart): SafeDecimal =>
  SafeDecimal.max(0, new SafeDecimal(orNaN(invested_amount)).minus(unclaimed_profit));

/** What a product itself tells of the user's money in it, or in its parts. */
const toldBy = (product: EarnPart & EarnProduct): SafeDecimal => {
  const { invested_amount, parent_composite_group_id: group, composite_products: parts = [] } = product;
  return invested_amount === undefined && group === undefined
    ? SafeDecimal.sum(0, ...parts.map(principalOf))
    : principalOf(product);
};

/** What the user has in a product: composite ones and their parts may have no balance of their own. */
export const holdingOf = (product: EarnPart, balances: ReadonlyMap<string, EarnBalance>): EarnBalance => {
  const { product_id, coin } = product;
  return balances.get(product_id) ?? { product_id, coin, amount: toldBy(product).toFixed() };
};
