import { useEffect, useState } from 'react';
import { map, switchMap, timer } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { formatterToString } from '@/component/link/formatterToString';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { poll } from '@/trade_api/requests';
import {
  type SLendOffers,
  SLendPermissionStatus,
  type SLendProduct,
  StructuredLendApi,
} from './StructuredLendApi';

// What whoever takes out a loan has to know.

const period = 10_000;

/** Whether the user may take out loans: an empty text while that isn't known, and what went wrong where it can't be. */
export const useSLendPermission = (isEnabled: boolean): boolean | string => {
  const { data, error } = useQuery({
    key: ['structuredLoanPermission'],
    ask: StructuredLendApi.getPermission,
    enabled: useIsLogin() && isEnabled,
  });
  if (data) return data.status === SLendPermissionStatus.ACCEPTED;
  return error ? formatterToString(error) : '';
};

/** On which coins money is lent. */
export const useSLendCoins = () => {
  const { data } = useQuery({
    key: ['structuredLoanCoins'],
    ask: StructuredLendApi.getSupportCoins,
    enabled: useIsLogin(),
    pollEvery: (last) => (last ? undefined : period),
  });
  return { coins: data?.coins ?? [], isLoading: !data };
};

/** An answer without any leaves what was known of this coin. */
const offersOn = (base: string): Question<SLendOffers> => ({
  key: ['structuredLoanProducts', base],
  ask: () =>
    StructuredLendApi.getProducts(base).pipe(
      map(({ products, modeRules }) => {
        const last = queries.read(offersOn(base));
        return {
          products: products.length ? products : (last?.products ?? []),
          modeRules: modeRules.length ? modeRules : (last?.modeRules ?? []),
        };
      }),
    ),
});

/** What is offered on a coin, followed while it is shown. */
export const useSLendProducts = (isEnabled: boolean, base: string) => {
  const { data, isLoading } = useQuery({
    ...offersOn(base),
    enabled: useIsLogin() && isEnabled && base !== '',
    pollEvery: period,
  });
  return { isLoading, products: data?.products ?? [], modeRules: data?.modeRules ?? [] };
};

/**
 * One product as it is now, for who has it from the list: the first news come after ten seconds.
 *
 * @public
 */
export const useProductStatus = (isEnabled: boolean, product_id: string): SLendProduct | undefined => {
  const isAsking = useIsLogin() && isEnabled && product_id !== '';
  const [latest, setLatest] = useState<SLendProduct>();
  useEffect(() => {
    if (!isAsking) return undefined;
    const polling = timer(period)
      .pipe(switchMap(() => poll(period, () => StructuredLendApi.getProductById({ product_id }))))
      .subscribe(setLatest);
    return () => polling.unsubscribe();
  }, [isAsking, product_id]);
  return latest?.product_id === product_id ? latest : undefined;
};
