import { catchError, type Observable, throwError } from 'rxjs';
import { type Data, requireList, toPageCursor, toRecordOrEmpty } from '@/network/answer/fields';
import { AccountTradeType } from '@/network/edition/edition';
import type { ListPage } from '@/network/query/ListPage';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/**
 * Default account of the requests below. The other one, `bot`, is the spot account: spot orders are sent to this service, too, and
 * users without a futures account use it, such as to open one.
 */
export const FutureAccountType = AccountTradeType.trader;

/** Each account has a token and a secret of its own. */
const authOptionsFor = (accountType: AccountTradeType = FutureAccountType) => ({
  authType: accountType === AccountTradeType.bot ? AuthType.Spot : AuthType.Trader,
  signature: true,
});

/** Sends a query to the futures service. */
export const queryFutures = (
  path: string,
  query: Fields = {},
  accountType?: AccountTradeType,
): Observable<unknown> =>
  sendQuery(`${hosts().futureApiHostV2}${path}`, omitEmptyFields(query), authOptionsFor(accountType));

/** Sends a change to the futures service. `requestId`: idempotency key, by default a new one. */
export const changeFutures = (
  path: string,
  data: Fields = {},
  { accountType = FutureAccountType, requestId }: { accountType?: AccountTradeType; requestId?: string } = {},
): Observable<unknown> =>
  sendChange(`${hosts().futureApiHostV2}${path}`, data, {
    ...authOptionsFor(accountType),
    once: requestId,
  }).pipe(
    // If the balance is too low, the error dialog offers a transfer to this account. Rejections by the server are plain records.
    catchError((error: unknown) =>
      throwError(() =>
        isRecord(error) && !(error instanceof Error) ? { ...error, account: accountType } : error,
      ),
    ),
  );

/** Deletes an object of a pair, such as an open order. */
export const deleteFuturesObject = (path: string, symbol: string): Observable<unknown> =>
  Network.delete$({
    url: `${hosts().futureApiHostV2}${path}`,
    data: { symbol, accountType: FutureAccountType },
    ...authOptionsFor(),
    // `true` instead of an idempotency key, as these endpoints accept none.
    once: true,
  });

/** Rows of a response. The service omits empty lists, but an empty response is an error. */
export const requireRows = (response: unknown, name: string): Data[] =>
  isRecord(response) && response[name] === undefined ? [] : requireList(response, name);

/** Returns a parser for pages whose rows are in the field `name`. */
export const readPage =
  <Row>(name: string, parse: (row: Data) => Row) =>
  (response: unknown): ListPage<Row> => ({
    rows: requireRows(response, name).map(parse),
    next: toPageCursor(toRecordOrEmpty(response).next_page_cursor),
  });
