import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnBalance, EarnPart } from '../terms';

/** What a product itself tells of the user's money in it, or in its parts. */
const toldBy = ({ invested_amount, composite_products: parts = [] }: EarnPart): string =>
  invested_amount ?? SafeDecimal.sum(0, ...parts.map((part) => toldBy(part))).toFixed();

/** What the user has in a product: composite ones and their parts may have no balance of their own. */
export const holdingOf = (product: EarnPart, balances: ReadonlyMap<string, EarnBalance>): EarnBalance => {
  const { product_id, coin } = product;
  return balances.get(product_id) ?? { product_id, coin, amount: toldBy(product) };
};
