import { catchError, map, type Observable, of, throwError } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { _getValidMinAmount } from '@/market/pair/minAmount';
import { defineRecord, numbersOrNaN, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { gridCheckFields, toPairLimits } from './botLimits';

// Server-side checks before a bot is created.

/** Sends the values of a form, and returns the limits or amounts that the server calculates from them. Needs no sign-in. */
export const queryFormTerms = (path: string, data: Fields) =>
  queryWithBody(`${hosts().TRADE_HOST}${path}`, data).pipe(map(toRecordOrEmpty));

/** Checks a new grid. Returns `result`, the `reason` of a rejection, and the minimum investment in either coin. */
export const checkGridOrderCanCreate = (request: Parameters<typeof gridCheckFields>[0]) =>
  queryFormTerms('/order/grid_pro/verify_order', gridCheckFields(request));

export interface PairRequest extends Fields {
  base: string;
  quote: string;
}

/** Adds the precision and limits of the pair, if it is known. */
export const withTradingRules = (request: PairRequest): Fields => {
  const pair = SymbolDataProvider.getSymbol(request.base.toUpperCase(), request.quote.toUpperCase());
  return pair ? { ...request, ...toPairLimits(pair) } : request;
};

export interface BalanceCheck {
  enough: boolean;
  errMsg: string;
  /** Amounts of both coins that the grid requires for its orders. */
  needBase: number;
  needQuote: number;
  /** The same, but with orders below the minimum size raised to the minimum. */
  realNeedBase: number;
  realNeedQuote: number;
}

const readRequiredAmounts = defineRecord(
  numbersOrNaN('needBase', 'needQuote', 'realNeedBase', 'realNeedQuote'),
);
const toCheck = (response: unknown, errMsg?: string): BalanceCheck => ({
  enough: errMsg === undefined,
  errMsg: errMsg ?? '',
  ...readRequiredAmounts(response),
});

/** Calculates the required amounts of both coins. Also emits a result if the server rejects the grid. Other errors are thrown. */
export const checkGridRequireBalance = (request: PairRequest): Observable<BalanceCheck> => {
  const { volume_reset, per_volume, check_price } = request;
  const pair = SymbolDataProvider.getSymbol(request.base.toUpperCase(), request.quote.toUpperCase());
  // `per_volume` is the size of each order. Callers that have none yet pass a `volume_reset` of 1 instead: the grid is then checked
  // with the minimum size at the price `check_price`.
  const usesMinAmount = volume_reset === 1 && !per_volume && Boolean(check_price);
  const body = {
    ...withTradingRules(request),
    ...(usesMinAmount && pair && { per_volume: _getValidMinAmount(pair, String(check_price)) }),
  };
  return queryFormTerms('/order/check_grid_balance_enough', body).pipe(
    map((data) => toCheck(data)),
    catchError((error: unknown) => {
      // `isUnknown`: the request failed without a decision of the server.
      if (!isRecord(error) || error.isUnknown) return throwError(() => error);
      return of(toCheck(error.data, toOptionalText(error.message) ?? ''));
    }),
  );
};

export const undefinedOnError = <Value>(stream: Observable<Value>): Observable<Value | undefined> =>
  stream.pipe(catchError(() => of(undefined)));

/** Limits of a savings plan: `min` is the minimum purchase. Undefined if the request fails. */
export const queryAipLimit = (pair: ExchangeSymbol, exchange: string) =>
  undefinedOnError(
    queryFormTerms('/order/get_aip_limits', {
      exchange,
      base: pair.base,
      quote: pair.quote,
      market_info: toPairLimits(pair),
    }),
  );
