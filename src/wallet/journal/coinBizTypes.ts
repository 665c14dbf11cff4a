import { useQuery } from '@/network/query/useQuery';
import { fetchCoinBizTypes } from './journalRequests';

/** The kinds of business by which the journal can be filtered, with their names. */
export const useCoinBizTypes = () => {
  const { data, isPending } = useQuery({
    key: ['wallet', 'journal', 'types'],
    ask: fetchCoinBizTypes,
    freshFor: Infinity,
  });
  return {
    bizLoading: isPending,
    bizTypes: data,
    /** Nobody is told a kind in the servers' own words. */
    nameOf: (type: string) => data?.find(({ id }) => id === type)?.title ?? '--',
  };
};
