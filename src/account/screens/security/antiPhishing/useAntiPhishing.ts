import { AccountService } from '@/account/client/AccountService';
import { useQuery } from '@/network/query/useQuery';

export const antiPhishing = {
  key: ['antiPhishing'],
  queryFn: () => AccountService.getAntiPhishing(),
  staleTime: 0,
};

/**
 * The user's anti-phishing code, reloaded whenever `enabled` becomes true. `data` is an empty text if the user has set none, and
 * undefined while loading or after an error. `loading` is also true until the hook is enabled for the first time.
 */
export const useAntiPhishing = (enabled = true): { data?: unknown; loading: boolean } => {
  const { data, isError, isPending, isFetching } = useQuery({ ...antiPhishing, enabled });
  return { data: isError ? undefined : data?.data, loading: isPending || isFetching };
};
