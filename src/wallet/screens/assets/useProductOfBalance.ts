import { earnProducts } from '@/earn/products/productQueries';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

const allOf = (product: EarnProduct) => [product, ...(product.composite_products ?? [])];

/**
 * Name of an arbitrage product in the balances, where all of these have the same coin. Undefined for other products, and while
 * loading.
 */
export const useProductOfBalance = (id: string, isArbitrage: boolean): string | undefined => {
  const { data } = useQuery({ ...earnProducts(StakingModuleTag.fsArbitrageV2), enabled: isArbitrage });
  // Other rows may have loaded the list, which doesn't apply to other types of products.
  const products = isArbitrage ? data?.flatMap(allOf) : undefined;
  return products?.find(({ product_id }) => product_id === id)?.product_name;
};
