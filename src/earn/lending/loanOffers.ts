import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { formatterToString } from '@/component/toast/formatterToString';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { type SLendOffers, SLendPermissionStatus, StructuredLendApi } from './StructuredLendApi';

// What whoever takes out a loan has to know.

export const period = 10_000;

const permissionKey = ['structuredLoanPermission'];
export const askLoanPermission = () => queries.refresh(permissionKey);

/** Whether the user may take out loans: an empty text while that isn't known, and what went wrong where it can't be. */
export const useSLendPermission = (isEnabled: boolean): boolean | string => {
  const { data, error } = useQuery({
    key: permissionKey,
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
    pollEvery: (last) => (last?.coins ? undefined : period),
  });
  return { coins: data?.coins ?? [], isLoading: !data?.coins };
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
