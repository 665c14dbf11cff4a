import { useIsLogin } from '@/account/state/accountHooks';
import type { EarnPart, EarnProduct, StakingModuleTag, UnclaimedProfit } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useTransferableAmount } from '@/wallet/transfer/movable';
import type { Mine } from './earnKinds';
import { holdingOf } from './holdingOf';
import { earnHoldings, earnProducts, earnQuotas, unclaimedProfits } from './questions';
import { quotaOf } from './quotaOf';

/** Each part is missing until it is known; nothing held is "0". */
interface Own {
  mine: Mine;
  unclaimed?: UnclaimedProfit;
}

/** What the user has in some products that take the same coin. One read each brings all. */
export const useOwn = (tag: StakingModuleTag, coin: string, productIds: readonly string[]) => {
  const asked = { enabled: useIsLogin(), pollEvery: 30_000 };
  const holdings = useQuery({ ...earnHoldings(tag), ...asked });
  const quotas = useQuery({ ...earnQuotas(tag), ...asked });
  const profits = useQuery({ ...unclaimedProfits(tag, coin, productIds), ...asked });
  const available = useTransferableAmount('BOT_ACCOUNT', coin);
  const hasNoBalance = useBalancesStale() && available === undefined;
  const needed = [holdings, quotas, profits];
  const ownOf = (product: EarnPart): Own => {
    const { product_id } = product;
    return {
      mine: {
        holding: holdings.data && holdingOf(product, holdings.data),
        quota: quotas.data && quotaOf(tag, product, quotas.data),
        available,
      },
      unclaimed: profits.data && (profits.data.get(product_id) ?? { product_id, amount: '0' }),
    };
  };
  return {
    ownOf,
    isKnown: needed.every(({ data }) => data !== undefined) && available !== undefined,
    hasProfits: profits.data !== undefined,
    /** Something of it could not be read, and isn't known from before either. */
    isFailed: hasNoBalance || needed.some(({ data, error }) => data === undefined && error !== null),
    /** Why. */
    error: needed.find(({ data, error }) => data === undefined && error !== null)?.error,
    refetch: () => {
      if (hasNoBalance) RefreshBalancesFull();
      needed.forEach((part) => part.error && void part.refetch());
    },
  };
};

/** The same of one product. What lies in a part is told with the composite product that it belongs to. */
export const useMine = (tag: StakingModuleTag, product: EarnProduct) => {
  const { ownOf, isFailed, error, refetch } = useOwn(tag, product.coin, [product.product_id]);
  const isPart = product.parent_composite_group_id !== undefined;
  const { data: products } = useQuery({ ...earnProducts(tag), enabled: isPart });
  const told = products
    ?.flatMap(({ composite_products: parts = [] }) => parts)
    .find(({ product_id }) => product_id === product.product_id);
  const own = ownOf({ ...told, ...product });
  const holding = isPart && !products ? undefined : own.mine.holding;
  return { ...own, mine: { ...own.mine, holding }, isFailed, error, refetch };
};
