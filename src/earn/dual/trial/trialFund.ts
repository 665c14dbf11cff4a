import { forkJoin, map, of, switchMap } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { DCMV2 } from '@/earn/dual/DCMV2';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import { queryShowGroups } from '@/earn/dual/products/showGroups';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { toNumberOrZero } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { stringEnum } from '@/network/stringEnum';
import type { TrialMoney } from './trialRequests';

// Trial money: the exchange lends it once for a first investment, and the user keeps the profit.

/** The trial money that the user can have now. Undefined if they aren't eligible, or have had it already. */
export const availableTrialMoney: ServerQuery<{ trialMoney: TrialMoney | undefined }> = {
  key: ['earnDual', 'trial', 'offer'],
  queryFn: () => DCMV2.currentActivity().pipe(map((trialMoney) => ({ trialMoney }))),
};

/** The most profitable product for each end date. Risk doesn't matter, as losses aren't the user's. */
const bestByEnd = (products: readonly DualProduct[]): DualProduct[] => {
  const bestProducts = new Map<number, DualProduct>();
  for (const product of products) {
    const bestSoFar = bestProducts.get(product.expire_time);
    if (!bestSoFar || Number(product.profitRatio) > Number(bestSoFar.profitRatio))
      bestProducts.set(product.expire_time, product);
  }
  return [...bestProducts.values()].toSorted((a, b) => a.expire_time - b.expire_time);
};

/**
 * Products for trial money, soonest end first. The money is lent in a quote coin, such as USDT, so only products in which the user
 * invests the quote coin fit.
 */
export const trialProducts = ({ activity_type, coin }: TrialMoney): ServerQuery<DualProduct[]> => ({
  key: ['earnDual', 'trial', 'products', activity_type, coin],
  queryFn: () =>
    queryShowGroups().pipe(
      map((groups) =>
        groups.filter(({ currency, dual_type }) => currency === coin && dual_type === DualCoinType.currency),
      ),
      switchMap((groups) =>
        groups.length
          ? forkJoin(
              groups.map((group) =>
                DCMV2.queryVirtualProducts({
                  activity_type,
                  base: group.base,
                  quote: group.quote,
                  currency: group.currency,
                  dual_type: group.dual_type,
                }),
              ),
            )
          : of([]),
      ),
      map((lists) => bestByEnd(lists.flat())),
    ),
});

/**
 * Shows why a user can't have trial money. `white_region`: it is available in the user's region. `joined`: the user has had it
 * already. Views only offer the money if neither prevents it, even if `availableTrialMoney` returns some.
 */
export const trialAccess: ServerQuery<{ joined?: boolean; white_region?: boolean }> = {
  key: ['earnDual', 'trial', 'access'],
  queryFn: () => DCMV2.showActivity(),
};

/** `trialAccess` for views. `isWhiteRegion` and `isUsedTrialFund` are undefined while unknown, and for guests. */
export const useFetchShowActivity = () => {
  const { data, error, refetch } = useQuery({ ...trialAccess, enabled: useIsLogin() });
  return {
    isKnown: data !== undefined,
    isWhiteRegion: data?.white_region,
    isUsedTrialFund: data?.joined,
    error: error ?? undefined,
    refetch,
  };
};

/** Deadline in milliseconds for collecting the profit of trial money. `NaN` if the server sends none. */
export const collectionDeadline = ({
  expire_time,
  extra,
}: Pick<DualOrderRecord, 'expire_time' | 'extra'>): number =>
  expire_time + (toNumberOrZero(extra?.expire_span_time) || Number.NaN);

/** Where users came from to the page for trial money, for reports. */
export const ReportDualTrialEnum = stringEnum('fromKOLshare', 'fromDualPage');
