import { map } from 'rxjs';
import { requireIGAIStrategy } from '@/bot/create/aiStrategies';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { toOptionalText } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';

/** Suggested lower limit of an infinity grid. `bottom` is undefined while loading, and if there is none for the pair. */
export const useInfinitySuggestion = ({ base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>) => {
  const { data, isLoading, error, refetch } = useQuery({
    key: ['infinityProposal', base, quote],
    queryFn: () =>
      // `VIZEDIR2` is the exchange itself.
      requireIGAIStrategy(ExchangeID.VIZEDIR2, base, quote).pipe(
        // `low` and `bottom` have the same meaning.
        map((strategy) => (isRecord(strategy) ? toOptionalText(strategy.low ?? strategy.bottom) : undefined)),
        map((bottom) => ({ bottom })),
      ),
    staleTime: minute,
  });
  // The server responds with an error if there is no suggestion.
  const hasNoSuggestion = isRecord(error) && error.message === 'no data';
  return { bottom: data?.bottom, isLoading, hasFailed: error !== null && !hasNoSuggestion, refetch };
};
