import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { botUrl } from '@/bot/kinds/botPaths';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, queryWithBody } from '@/network/request/requests';
import { isRecord } from '@/network/values';

const minimumIn = (response: unknown): string | undefined =>
  toOptionalText(toRecordOrEmpty(response).min_investment);

/** A request without an investment is rejected. The error contains the minimum. */
const readFromRejection = (error: unknown): Observable<string> => {
  const minInvestment = isRecord(error) ? minimumIn(error.data) : undefined;
  return minInvestment === undefined ? throwError(() => error) : of(minInvestment);
};

/** Minimum investment according to the server, for the creation request of any bot. */
export const serverMinInvestment = (type: string, request: Fields): ServerQuery<string | undefined> => ({
  key: ['botLeastInvestment', type, request],
  queryFn: debounceQuery(() =>
    queryWithBody(botUrl('create', type, 'check/'), request, { authType: AuthType.Access }).pipe(
      map(minimumIn),
      catchError(readFromRejection),
    ),
  ),
});

/** The server's minimum, rounded up to the coin's precision. */
export const roundedMinimum = (minInvestment: Numeric, precision: number): string =>
  new SafeDecimal(minInvestment).toDecimalPlaces(precision, SafeDecimal.ROUND_CEIL).toFixed();

/** Adds a reserve for price changes until the request arrives. Spot grids use `gridPriceReserve` instead. */
export const minimumWithReserve = (minInvestment: Numeric, precision = 2, reserveFactor = 1.1): string =>
  roundedMinimum(new SafeDecimal(minInvestment).times(reserveFactor), precision);

/**
 * Minimum investment for a form. Omit the current price and the investment from the request, as each change causes a new one.
 * Pass `undefined` while the form is incomplete.
 */
export const useMinInvestment = (type: string, request: Fields | undefined, precision?: number) => {
  const { data, error, isLoading } = useQuery({
    ...serverMinInvestment(type, request ?? {}),
    enabled: request !== undefined,
  });
  return {
    minInvestment: data === undefined ? undefined : minimumWithReserve(data, precision),
    isLoading,
    error,
  };
};
