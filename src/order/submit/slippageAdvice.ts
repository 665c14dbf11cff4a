import { hour } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

interface Wanted<Advice> extends Omit<Question<Advice>, 'freshFor'> {
  enabled: boolean;
  /** The advice for the direction that is asked for. */
  choose: (advice: Advice) => string | undefined;
}

/** How much slippage the exchange recommends for a pair. Both directions share one answer, good for an hour. */
export const useSlippageAdvice = <Advice extends object>({ choose, ...question }: Wanted<Advice>) => {
  const { data, error, isFetching, refetch } = useQuery({ ...question, freshFor: hour });
  return {
    slippageData: data && { ...data, slippage: choose(data) },
    isLoading: isFetching,
    error: error ?? undefined,
    refetch: () => void refetch(),
  };
};

export const isPerpetual = (base: string, quote: string): boolean => `${base}/${quote}`.includes('.PERP');
