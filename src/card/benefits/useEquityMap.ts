import { useQuery } from '@/network/query/useQuery';
import { payCardApi } from '../requests';
import type { EquityType } from '../terms';

/** A benefit that can be had for credits; nothing before it is read, and after a failure. */
export const useEquityMap = ({ equityType }: { equityType?: EquityType }) => {
  const { data, isFetching, isError, refetch } = useQuery(payCardApi.getEquityList());
  const equity = isError ? undefined : data?.find(({ equity_id }) => equity_id === equityType);
  return { equity, loading: isFetching, isFailed: isError && !isFetching, refresh: refetch };
};
