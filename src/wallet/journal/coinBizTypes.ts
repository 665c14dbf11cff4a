import { useQuery } from '@/network/query/useQuery';
import { fetchCoinBizTypes } from './journalRequests';

/** Transaction types for the journal's filter. */
export const useCoinBizTypes = () => {
  const { data, isPending } = useQuery({
    key: ['wallet', 'journal', 'types'],
    queryFn: fetchCoinBizTypes,
    staleTime: Infinity,
  });
  return {
    bizLoading: isPending,
    bizTypes: data,
    /** Unknown types read "--", as the server's own names aren't meant for users. */
    nameOf: (type: string) => data?.find(({ id }) => id === type)?.title ?? '--',
  };
};
