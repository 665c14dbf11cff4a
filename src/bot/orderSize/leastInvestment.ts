import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { botUrl } from '@/bot/kinds/botPaths';
import { dataOf, textOf } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import { askWithBody, type Fields } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';

const leastIn = (answer: unknown): string | undefined => textOf(dataOf(answer).min_investment);

/** A request without money in it is refused; the refusal names the least. */
const fromRefusal = (error: unknown): Observable<string> => {
  const least = isRecord(error) ? leastIn(error.data) : undefined;
  return least === undefined ? throwError(() => error) : of(least);
};

/** The least that the server takes for a bot of any kind, by its creation request. */
export const leastInvestment = (type: string, request: Fields): Question<string | undefined> => ({
  key: ['botLeastInvestment', type, request],
  ask: whileTyped(() =>
    askWithBody(botUrl('create', type, 'check/'), request, { authType: AuthType.Access }).pipe(
      map(leastIn),
      catchError(fromRefusal),
    ),
  ),
});

/** The server's own least, in whole parts of its coin: for those that tell it together with the most that they take. */
export const exactMinimum = (least: Numeric, precision: number): string =>
  new SafeDecimal(least).toDecimalPlaces(precision, SafeDecimal.ROUND_CEIL).toFixed();

/** A little above the server's, for prices move on until the request is there. Spot grids have less room: `gridRoom`. */
export const shownMinimum = (least: Numeric, precision = 2, room = 1.1): string =>
  exactMinimum(new SafeDecimal(least).times(room), precision);

/**
 * The least that a bot needs, for forms to show and to check against. Leave the price and the investment out of the
 * request, or each of their changes asks anew; give none while the form isn't filled in.
 */
export const useMinInvestment = (type: string, request: Fields | undefined, precision?: number) => {
  const { data, error, isLoading } = useQuery({
    ...leastInvestment(type, request ?? {}),
    enabled: request !== undefined,
  });
  return { least: data === undefined ? undefined : shownMinimum(data, precision), isLoading, error };
};
