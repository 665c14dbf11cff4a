import { firstValueFrom } from 'rxjs';
import { earnKinds } from '@/earn/products/earnKinds';
import { principalOf } from '@/earn/products/holdingOf';
import { earnProducts } from '@/earn/products/productQueries';
import { getUserStakingBalance, getUserUnclaimedProfitV2 } from '@/earn/requests/holdings';
import type { StakingModuleTag } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { Order } from './orders';

/** Ids of the products that still contain money. For portfolios these are their parts. */
const productsWithMoney = async (tag: StakingModuleTag): Promise<string[]> => {
  // '': of all products.
  const holdings = await firstValueFrom(getUserStakingBalance('', tag));
  const products = earnKinds[tag].hasPortfolios
    ? await queries.fetch({ ...earnProducts(tag), staleTime: 0 })
    : [];
  const parts = products
    .flatMap(({ composite_products: productParts = [] }) => productParts)
    .map((part) => ({ product_id: part.product_id, amount: principalOf(part) }));
  return (
    [...holdings, ...parts]
      // An unknown amount can be above 0.
      .filter(({ amount }) => !new SafeDecimal(amount).lessThanOrEqualTo(0))
      .map((row) => row.product_id)
  );
};

/**
 * Selects the redeemed products whose profit is paid out, too. The user chooses this for all of them (`withProfit: true`) or for
 * some (a list of ids). Products that contain no money after the redemption always pay out their profit.
 */
export const productsToClaim = async (
  tag: StakingModuleTag,
  redemptions: readonly Order[],
  withProfit: boolean | readonly string[],
): Promise<string[]> => {
  const redeemedIds = redemptions.map((order) => order.product_id);
  const selectIds = async () => {
    if (withProfit === true) return redeemedIds;
    const requestedIds = withProfit || [];
    // If the holdings can't be read, all products count as containing money, so only the requested profit is claimed.
    const idsWithMoney = new Set(await productsWithMoney(tag).catch(() => redeemedIds));
    return redeemedIds.filter((id) => !idsWithMoney.has(id) || requestedIds.includes(id));
  };
  const ids = await selectIds();
  const [firstOrder] = redemptions;
  if (!firstOrder || !ids.length) return [];
  const profits = await firstValueFrom(getUserUnclaimedProfitV2(firstOrder.coin, ids, tag));
  return profits
    .filter(({ amount }) => new SafeDecimal(amount).greaterThan(0))
    .map(({ product_id }) => product_id);
};
