import { useIsLogin } from '@/account/state/accountHooks';
import type { EquityType } from '@/card/benefitTerms';
import { payCardApi } from '@/card/requests';
import { useQuery } from '@/network/query/useQuery';

/** Returns a single benefit that users pay for with credits. Undefined while loading, after errors, and for guests. */
export const useEquityMap = ({ equityType }: { equityType?: EquityType }) => {
  const { data, isFetching, isError, refetch } = useQuery({
    ...payCardApi.getEquityList(),
    enabled: useIsLogin(),
  });
  const equity = isError ? undefined : data?.find(({ equity_id }) => equity_id === equityType);
  return { equity, loading: isFetching, isFailed: isError, refresh: refetch };
};
