import { useIsLogin } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useMovable } from '@/wallet/transfer/movable';
import type { EarnPart, EarnProduct, StakingModuleTag, UnclaimedProfit } from '../terms';
import type { Mine } from './earnKinds';
import { earnHoldings, earnQuotas, unclaimedProfits } from './questions';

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
  const available = useMovable('BOT_ACCOUNT', coin);
  const hasNoBalance = useBalancesStale() && available === undefined;
  const needed = [holdings, quotas, profits];
  /** What has no row there is none. Without quotas only a product's own limits hold; parts can bring theirs. */
  const ownOf = ({ product_id, user_quota, product_quota }: EarnPart): Own => ({
    mine: {
      holding: holdings.data && (holdings.data.get(product_id) ?? { product_id, coin, amount: '0' }),
      quota:
        quotas.data &&
        (quotas.data.get(product_id) ?? {
          product_id,
          user_quota_available: user_quota,
          product_quota_available: product_quota,
        }),
      available,
    },
    unclaimed: profits.data && (profits.data.get(product_id) ?? { product_id, amount: '0' }),
  });
  return {
    ownOf,
    isKnown: needed.every(({ data }) => data !== undefined) && available !== undefined,
    hasProfits: profits.data !== undefined,
    /** Something of it could not be read, and isn't known from before either. */
    isFailed: hasNoBalance || needed.some(({ data, error }) => data === undefined && error !== null),
    refetch: () => {
      if (hasNoBalance) RefreshBalancesFull();
      needed.forEach((part) => part.error && void part.refetch());
    },
  };
};

/** The same of one product. */
export const useMine = (tag: StakingModuleTag, product: EarnProduct) => {
  const { ownOf, isFailed, refetch } = useOwn(tag, product.coin, [product.product_id]);
  return { ...ownOf(product), isFailed, refetch };
};
