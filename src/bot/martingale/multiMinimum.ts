import type { Question } from '@/network/query/cache';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { queryMTGMultiMinInvest } from '@/trade_api/bots/botQuestions';

interface Request extends Record<string, unknown> {
  base_list: readonly string[];
}

export const mtgMultiMinInvest = (request: Request): Question<string | undefined> => ({
  key: ['martingaleMinInvest', request],
  ask: () => queryMTGMultiMinInvest(request),
});

/** A little above the server's, for prices move on until the request is there. */
export const shownMinimum = (least: Numeric, precision = 2): string =>
  new SafeDecimal(least).times(1.1).toDecimalPlaces(precision, SafeDecimal.ROUND_CEIL).toFixed();

/** The least that a martingale on several coins needs; nothing while it isn't known. */
export const useMTGMultiMinInvest = (request: Request, precision?: number) => {
  const { data, error, isLoading } = useQuery({
    ...mtgMultiMinInvest(request),
    enabled: request.base_list.length > 0,
    keepLast: true,
  });
  return { least: data, shown: data && shownMinimum(data, precision), isLoading, error };
};
