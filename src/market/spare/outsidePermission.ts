// Spare: checks whether a user's API key for another exchange is allowed to trade. No page supports such keys at present.

import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { rawAccess } from '@/bot/create/checks/feeRateRequests';
import type { Data } from '@/network/answer/fields';
import { hosts, queryWithBody } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/** Emits false if the request fails, for whatever reason. */
const permission = (path: string): Observable<boolean> =>
  queryWithBody(`${hosts().TRADE_HOST}/order/${path}`, { use: 'grid' }, rawAccess).pipe(
    map(() => true),
    catchError(() => of(false)),
  );

// The server has two paths for the same check, with the same parameters and result.

export const askTradePermission = () => permission('ask_trade_permission');
export const queryTradePermission = () => permission('query_trade_permission');

// Another check: an order that the other exchange rejects only because of its amount or price proves that the key may trade. See
// `resolvePermissionResult`.

/** Texts in errors about an invalid amount or price. */
const permittedErrors = [
  'ccxt.InvalidOrder',
  'invalid-amount',
  'Invalid quantity',
  'Invalid price',
  'Quantity too low',
  '无效的数量',
  'QUANTITY_NOT_PROVIDED',
];

/** Error codes with the same meaning, by market. `read` gets the code from the JSON after `prefix` in the error message. */
const permittedErrorCodes: Partial<
  Record<string, [prefix: string, read: (error: Data) => unknown, code: number]>
> = {
  bibox: ['bibox', ({ error }) => isRecord(error) && error.code, 3000],
  coinpark: ['coinpark', ({ error }) => isRecord(error) && error.code, 3000],
  'gate.io': ['gateio', ({ code }) => code, 12],
};

/** Pass the error of a rejected order. Emits true if it proves the permission to trade. Otherwise, throws the error. */
export const resolvePermissionResult = (market: string, error: unknown): Observable<true> => {
  const message = isRecord(error) && error.message ? String(error.message) : String(error);
  const isPermitted = permittedErrors.some((text) => message.indexOf(text) > 0);
  const isPriceEntry = market === 'bitz' && message.indexOf('Price entry error') > 0;
  if (isPermitted || isPriceEntry) return of(true);
  const [prefix, read, code] = permittedErrorCodes[market] ?? [];
  if (!prefix || !read) return throwError(() => error);
  try {
    const parsedError: unknown = JSON.parse(message.replace(prefix, ''));
    if (isRecord(parsedError) && Number(read(parsedError)) === code) return of(true);
  } catch {
    // Not JSON: throw the original error.
  }
  return throwError(() => error);
};
