import { earnProducts } from '@/earn/products/questions';
import { type EarnProduct, StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

const allOf = (product: EarnProduct) => [product, ...(product.composite_products ?? [])];

/** What the arbitrage product is called that money lies in. All take the same coin: balances alone can't tell them apart. */
export const useHeldProduct = (id: string, isArbitrage: boolean): string | undefined => {
  const { data } = useQuery({ ...earnProducts(StakingModuleTag.fsArbitrageV2), enabled: isArbitrage });
  // Other rows may have loaded the list: it tells nothing of what lies elsewhere.
  const products = isArbitrage ? data?.flatMap(allOf) : undefined;
  return products?.find(({ product_id }) => product_id === id)?.product_name;
};
