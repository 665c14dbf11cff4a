import { useIsLogin } from '@/account/state/accountHooks';
import type { EarnPart, EarnProduct, StakingModuleTag, UnclaimedProfit } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import type { UserProduct } from './amountLimits';
import { holdingOf } from './holdingOf';
import { earnHoldings, earnProducts, earnQuotas, unclaimedProfits } from './productQueries';
import { quotaOf } from './quotaOf';

/** `unclaimed` and the fields of `userProduct` are undefined while loading; an empty holding is "0". */
interface UserProductData {
  userProduct: UserProduct;
  unclaimed?: UnclaimedProfit;
}

/** The user's holdings in some products of the same coin, loaded with one request of each kind. */
export const useUserProducts = (tag: StakingModuleTag, coin: string, productIds: readonly string[]) => {
  const options = { enabled: useIsLogin(), refetchInterval: 30_000 };
  const holdings = useQuery({ ...earnHoldings(tag), ...options });
  const quotas = useQuery({ ...earnQuotas(tag), ...options });
  const profits = useQuery({ ...unclaimedProfits(tag, coin, productIds), ...options });
  // The spot account, despite the name.
  const available = useTransferableAmount('BOT_ACCOUNT', coin);
  // The balances failed to load, and there are no earlier ones.
  const hasNoBalance = useBalancesStale() && available === undefined;
  const userQueries = [holdings, quotas, profits];
  const userDataOf = (product: EarnPart): UserProductData => {
    const { product_id } = product;
    return {
      userProduct: {
        holding: holdings.data && holdingOf(product, holdings.data),
        quota: quotas.data && quotaOf(tag, product, quotas.data),
        available,
      },
      unclaimed: profits.data && (profits.data.get(product_id) ?? { product_id, amount: '0' }),
    };
  };
  return {
    userDataOf,
    isKnown: userQueries.every(({ data }) => data !== undefined) && available !== undefined,
    /** Whether the unclaimed profits are loaded, even if there are none. */
    hasProfits: profits.data !== undefined,
    /** Whether something failed to load, and has no cached value. */
    isFailed: hasNoBalance || userQueries.some(({ data, error }) => data === undefined && error !== null),
    error: userQueries.find(({ data, error }) => data === undefined && error !== null)?.error,
    refetch: () => {
      if (hasNoBalance) RefreshBalancesFull();
      userQueries.forEach((userQuery) => userQuery.error && void userQuery.refetch());
    },
  };
};

/**
 * The user's holding in one product. Some products are portfolios, which spread the money over other products, their parts. The
 * holding of a part is read from the record of its portfolio.
 */
export const useUserProduct = (tag: StakingModuleTag, product: EarnProduct) => {
  const { userDataOf, isFailed, error, refetch } = useUserProducts(tag, product.coin, [product.product_id]);
  const isPart = product.parent_composite_group_id !== undefined;
  const { data: products } = useQuery({ ...earnProducts(tag), enabled: isPart });
  const partRecord = products
    ?.flatMap(({ composite_products: parts = [] }) => parts)
    .find(({ product_id }) => product_id === product.product_id);
  // For parts, `product` lacks the invested amount, and `partRecord` adds it.
  const userData = userDataOf({ ...partRecord, ...product });
  const holding = isPart && !products ? undefined : userData.userProduct.holding;
  return { ...userData, userProduct: { ...userData.userProduct, holding }, isFailed, error, refetch };
};
