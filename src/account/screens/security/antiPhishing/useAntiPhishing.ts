import { AccountService } from '@/account/client/AccountService';
import { useQuery } from '@/network/query/useQuery';

export const antiPhishing = {
  key: ['antiPhishing'],
  ask: () => AccountService.getAntiPhishing(),
  freshFor: 0,
};

/** The word by which the user knows true mail of the exchange, as the server sends it; read whenever the flag turns on. */
export const useAntiPhishing = (enabled = true): { data?: unknown; loading: boolean } => {
  const { data, isError, isPending, isFetching } = useQuery({ ...antiPhishing, enabled });
  return { data: isError ? undefined : data?.data, loading: isPending || isFetching };
};
