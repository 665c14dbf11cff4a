/*
 * Puts one opening price into the grids of a hedge, sends them for a check and sorts the outcome.
 * Success and refusal both become values for the creation's checks, while an error with an unknown
 * outcome stays an error.
 */
import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { processCreateOrderError } from '@/bot/create/checks/processCreateOrderError';
import type { OrderRequest } from '@/bot/create/createOrder';
import { hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { isUnknown } from '@/change/change';
import type { CheckWarning } from '@/change/checks';
import { AuthType } from '@/network/request/AuthType';
import { hosts, omitEmptyFields, queryWithBody } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/**
 * Lets the server check a hedge at the current price. Emits `true` if it accepts, otherwise a warning that shows the reason and
 * stops the creation. Throws if the response is lost.
 */
export const createOrderPreCheck = (
  request: OrderRequest,
  price: string,
): Observable<CheckWarning | boolean> => {
  const { gridProParam = {}, copyFrom: copy_from, copyType: copy_type } = request;
  // A side without a record adds no entry, so a hedge with only a long grid is sent without
  // `short`.
  const gridsWithPrice = hedgeSides.flatMap((side) => {
    const grid = gridProParam[side];
    return isRecord(grid) ? [[side, { ...grid, open_price: price }]] : [];
  });
  // The priced grids come after the spread to replace the original sides; in the opposite order,
  // `open_price` would be lost.
  return queryWithBody(
    `${hosts().tradingBotApiHost}/future_hedge_grid/check/`,
    omitEmptyFields({ ...gridProParam, ...Object.fromEntries(gridsWithPrice), copy_from, copy_type }),
    { authType: AuthType.Access },
  ).pipe(
    map(() => true),
    catchError((error: unknown) =>
      isUnknown(error)
        ? throwError(() => error)
        : of({
            about: 'rejected',
            // The reason is shown only when this is called, not when the response arrives.
            ask: () => {
              processCreateOrderError(request, ExchangeOrderType.gridV4FuturesHedgeGrid, error);
              return of(false);
            },
          }),
    ),
  );
};
