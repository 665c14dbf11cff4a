import { forkJoin, map, of, switchMap } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { DCMV2, type DualActivity } from '@/earn/dual/DCMV2';
import { askShowGroups } from '@/earn/dual/products/showGroups';
import { DualCoinType, type DualOrderRecord, type DualProduct } from '@/earn/dual/terms';
import { numberOf } from '@/network/answer/fields';
import { named } from '@/network/named';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

// Money that the exchange lends once, for a first try: the user keeps what it earns.

export interface TrialActivity extends DualActivity {
  coin: string;
}
/** No activity where it isn't open to the user, or has been lent already. */
export const trialOffer: Question<{ activity: TrialActivity | undefined }> = {
  key: ['earnDual', 'trial', 'offer'],
  ask: () => DCMV2.currentActivity().pipe(map((activity) => ({ activity }))),
};

/** Of what ends together, what earns most: nothing can be lost with lent money. */
const bestByEnd = (products: readonly DualProduct[]): DualProduct[] => {
  const best = new Map<number, DualProduct>();
  for (const product of products) {
    const known = best.get(product.expire_time);
    if (!known || Number(product.profitRatio) > Number(known.profitRatio))
      best.set(product.expire_time, product);
  }
  return [...best.values()].toSorted((a, b) => a.expire_time - b.expire_time);
};

/** What the fund can be invested in, what ends first at the top. Its coin decides the side: it can only buy. */
export const trialProducts = ({ activity_type, coin }: TrialActivity): Question<DualProduct[]> => ({
  key: ['earnDual', 'trial', 'products', activity_type, coin],
  ask: () =>
    askShowGroups().pipe(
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

export const trialAccess: Question<{ joined?: boolean; white_region?: boolean }> = {
  key: ['earnDual', 'trial', 'access'],
  ask: () => DCMV2.showActivity(),
};

/** Whether the fund is open where the user lives, and whether they have had their turn; nothing while that isn't known. */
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

/** Until when the profit of lent money can be collected. */
export const collectableUntil = ({
  expire_time,
  extra,
}: Pick<DualOrderRecord, 'expire_time' | 'extra'>): number => expire_time + numberOf(extra?.expire_span_time);

/** Where users come from to the fund's page. */
export const ReportDualTrialEnum = named('fromKOLshare', 'fromDualPage');
