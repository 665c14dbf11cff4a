import { hour } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

interface RecommendationQuery<Recommendation> extends Omit<ServerQuery<Recommendation>, 'staleTime'> {
  enabled: boolean;
  /** Picks the slippage for the direction of the order, as a fraction: "0.005" is 0.5%. */
  choose: (recommendation: Recommendation) => string | undefined;
}

/** Slippage that the exchange recommends for a pair. Both directions share one response, cached for an hour. */
export const useSlippageRecommendation = <Recommendation extends object>({
  choose,
  ...query
}: RecommendationQuery<Recommendation>) => {
  const { data, error, isFetching, refetch } = useQuery({ ...query, staleTime: hour });
  return {
    slippageData: data && { ...data, slippage: choose(data) },
    isLoading: isFetching,
    error: error ?? undefined,
    refetch: () => void refetch(),
  };
};

export const isPerpetual = (base: string, quote: string): boolean => `${base}/${quote}`.includes('.PERP');
