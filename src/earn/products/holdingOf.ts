import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnBalance, EarnPart } from '../terms';

/** What has been put in. A part counts its profit as invested until that is collected, but only what was put in can leave. */
export const principalOf = ({ invested_amount, unclaimed_profit }: EarnPart): SafeDecimal =>
  SafeDecimal.max(0, new SafeDecimal(invested_amount).minus(new SafeDecimal(unclaimed_profit)));

/** What a product itself tells of the user's money in it, or in its parts. */
const toldBy = (product: EarnPart): SafeDecimal =>
  product.invested_amount === undefined
    ? SafeDecimal.sum(0, ...(product.composite_products ?? []).map(toldBy))
    : principalOf(product);

/** What the user has in a product: composite ones and their parts may have no balance of their own. */
export const holdingOf = (product: EarnPart, balances: ReadonlyMap<string, EarnBalance>): EarnBalance => {
  const { product_id, coin } = product;
  return balances.get(product_id) ?? { product_id, coin, amount: toldBy(product).toFixed() };
};
