import { catchError, type Observable, throwError } from 'rxjs';
import { type Data, requireList, toPageCursor, toRecordOrEmpty } from '@/network/answer/fields';
import { AccountTradeType } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/** Account for all futures requests. */
export const FutureAccountType = AccountTradeType.trader;

/** Tokens of the account. The request is signed with their secret. */
const signedAs = (accountType: AccountTradeType = FutureAccountType) => ({
  authType: accountType === AccountTradeType.bot ? AuthType.Spot : AuthType.Trader,
  signature: true,
});

/** Sends a query to the futures service. */
export const queryFutures = (
  path: string,
  query: Fields = {},
  accountType?: AccountTradeType,
): Observable<unknown> =>
  sendQuery(`${hosts().futureApiHostV2}${path}`, omitEmptyFields(query), signedAs(accountType));

/** Sends a change to the futures service. `once`: idempotency key. */
export const changeFutures = (
  path: string,
  data: Fields = {},
  { accountType = FutureAccountType, ...options }: { accountType?: AccountTradeType; once?: string } = {},
): Observable<unknown> =>
  sendChange(`${hosts().futureApiHostV2}${path}`, data, { ...signedAs(accountType), ...options }).pipe(
    // If the balance is too low, the error dialog offers a transfer to this account.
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
    ...signedAs(),
    once: true,
  });

/** A page of a list. `next` is the cursor of the next page, undefined on the last one. */
export interface FuturesPage<Row> {
  rows: Row[];
  next?: string;
}

/** Rows of a response. The service omits empty lists, but an empty response is an error. */
export const requireRows = (reply: unknown, name: string): Data[] =>
  isRecord(reply) && reply[name] === undefined ? [] : requireList(reply, name);

export const readPage =
  <Row>(name: string, read: (row: Data) => Row) =>
  (reply: unknown): FuturesPage<Row> => ({
    rows: requireRows(reply, name).map(read),
    next: toPageCursor(toRecordOrEmpty(reply).next_page_cursor),
  });
