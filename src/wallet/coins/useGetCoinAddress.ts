import { useId } from 'react';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPIImpl } from './assetApi';

/**
 * Deposit address of a coin on a chain, such as "USDT_TRC20". Old addresses can expire, so each opened view requests it again.
 * Returns no address while loading, after an error, or if the response is for another chain, as coins sent there can be lost.
 */
export const useGetCoinAddress = (currency?: string) => {
  const openingId = useId();
  const { data, isFetching, error, refetch } = useQuery({
    key: ['wallet', 'deposit address', currency, openingId],
    queryFn: () => new AssetAPIImpl().requestCoinAddress(currency ?? ''),
    staleTime: minute,
    enabled: currency !== undefined,
  });
  // The response may spell the chain in other letters, or omit it.
  const isForChain = !data?.currency || String(data.currency).toUpperCase() === currency?.toUpperCase();
  return {
    address: isFetching || error || !isForChain ? undefined : data,
    isLoading: isFetching && !error,
    error,
    refetch,
  };
};
