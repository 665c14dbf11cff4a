import { useId } from 'react';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPIImpl } from './assetApi';

/**
 * Where to send a coin on one of its chains (`currency`). Addresses retire: each opening of a view asks anew, and while
 * it asks, or after it has failed, there is none. One that is not for this very chain is none either: what is sent there
 * can be lost.
 */
export const useGetCoinAddress = (currency?: string) => {
  const opening = useId();
  const { data, isFetching, error, refetch } = useQuery({
    key: ['wallet', 'deposit address', currency, opening],
    ask: () => new AssetAPIImpl().requestCoinAddress(currency ?? ''),
    freshFor: minute,
    enabled: currency !== undefined,
  });
  // The answer may write the coin in other letters, or leave out what it was asked for.
  const isForChain = !data?.currency || String(data.currency).toUpperCase() === currency?.toUpperCase();
  return {
    address: isFetching || error || !isForChain ? undefined : data,
    isLoading: isFetching && !error,
    error,
    refetch,
  };
};
