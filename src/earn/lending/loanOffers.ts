import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { formatterToString } from '@/component/toast/formatterToString';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { type SLendOffers, SLendPermissionStatus, StructuredLendApi } from './StructuredLendApi';

/** Milliseconds between requests for offers. */
export const offersPollInterval = 10_000;

const permissionKey = ['structuredLoanPermission'];
export const refetchLoanPermission = () => queries.refresh(permissionKey);

/**
 * Whether the user may take out loans: `true` or `false` once it is known, and a text until then. The text is the error if loading
 * failed, and otherwise empty, as for guests.
 */
export const useSLendPermission = (isEnabled = true): boolean | string => {
  const { data, error } = useQuery({
    key: permissionKey,
    queryFn: StructuredLendApi.getPermission,
    enabled: useIsLogin() && isEnabled,
  });
  if (data) return data.status === SLendPermissionStatus.ACCEPTED;
  return error ? formatterToString(error) : '';
};

/** Coins that are accepted as collateral. */
export const useSLendCoins = () => {
  const { data } = useQuery({
    key: ['structuredLoanCoins'],
    queryFn: StructuredLendApi.getSupportCoins,
    enabled: useIsLogin(),
    // Repeats the request until the response contains the list.
    refetchInterval: (latestResponse) => (latestResponse?.coins ? undefined : offersPollInterval),
  });
  return { coins: data?.coins ?? [], isLoading: !data?.coins };
};

const offersKey = ['structuredLoanProducts'];
export const refetchLoanOffers = () => queries.refresh(offersKey);

/**
 * Offers for loans with this collateral coin. If a response lacks the products or the loan-to-value ratios (`modeRules`), the last
 * known ones stay, so the form doesn't lose what the user has selected.
 */
const offersFor = (base: string): ServerQuery<SLendOffers> => ({
  key: [...offersKey, base],
  queryFn: () =>
    StructuredLendApi.getProducts(base).pipe(
      map(({ products, modeRules }) => {
        const cachedOffers = queries.read(offersFor(base));
        return {
          products: products.length ? products : (cachedOffers?.products ?? []),
          modeRules: modeRules.length ? modeRules : (cachedOffers?.modeRules ?? []),
        };
      }),
    ),
});

/** Loan offers for a collateral coin, polled while they are shown. `modeRules`: loan-to-value ratios to choose from. */
export const useSLendProducts = (isEnabled: boolean, base: string) => {
  const { data, isLoading, error, refetch } = useQuery({
    ...offersFor(base),
    enabled: useIsLogin() && isEnabled && base !== '',
    refetchInterval: offersPollInterval,
  });
  return { isLoading, error, refetch, products: data?.products ?? [], modeRules: data?.modeRules ?? [] };
};
