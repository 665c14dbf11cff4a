import { map } from 'rxjs';
import { requireIGAIStrategy } from '@/bot/create/aiStrategies';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';

/** The lowest price that the exchange proposes for an infinity grid on a pair; nothing where it has none. */
export const useInfinityProposal = ({ base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>) => {
  const { data, isLoading, error, refetch } = useQuery({
    key: ['infinityProposal', base, quote],
    ask: () =>
      requireIGAIStrategy(ExchangeID.VIZEDIR2, base, quote).pipe(
        map((strategy) => (isRecord(strategy) ? textOf(strategy.low ?? strategy.bottom) : undefined)),
        map((bottom) => ({ bottom })),
      ),
    freshFor: minute,
  });
  // That it has none comes as an error, too.
  const isNone = isRecord(error) && error.message === 'no data';
  return { bottom: data?.bottom, isLoading, hasFailed: error !== null && !isNone, refetch };
};
