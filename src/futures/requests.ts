import { catchError, type Observable, throwError } from 'rxjs';
import { cursorOf, type Data, dataOf, requireList } from '@/network/answer/fields';
import { AccountTradeType } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';

/** The account whose money all futures requests are about. */
export const FutureAccountType = AccountTradeType.trader;

/** The tokens of the account that a request is about; the request is signed with their secret. */
const signedAs = (accountType: AccountTradeType = FutureAccountType) => ({
  authType: accountType === AccountTradeType.bot ? AuthType.Spot : AuthType.Trader,
  signature: true,
});

/** Asks the futures service. */
export const askFutures = (
  path: string,
  query: Fields = {},
  accountType?: AccountTradeType,
): Observable<unknown> =>
  sendQuery(`${hosts().futureApiHostV2}${path}`, omitEmptyFields(query), signedAs(accountType));

/** Changes something at the futures service: sent once, under an id by which it knows the change again. */
export const changeFutures = (
  path: string,
  data: Fields = {},
  { accountType = FutureAccountType, ...options }: { accountType?: AccountTradeType; once?: string } = {},
): Observable<unknown> =>
  sendChange(`${hosts().futureApiHostV2}${path}`, data, { ...signedAs(accountType), ...options }).pipe(
    // Where money is missing, its way there begins at this account.
    catchError((error: unknown) =>
      throwError(() =>
        isRecord(error) && !(error instanceof Error) ? { ...error, account: accountType } : error,
      ),
    ),
  );

/** Takes back something of a pair at the futures service, such as an order that waits. */
export const deleteAtFutures = (path: string, symbol: string): Observable<unknown> =>
  Network.delete$({
    url: `${hosts().futureApiHostV2}${path}`,
    data: { symbol, accountType: FutureAccountType },
    ...signedAs(),
    once: true,
  });

/** A page of a list, and where the next one begins; nothing at the end. */
export interface FuturesPage<Row> {
  rows: Row[];
  next?: string;
}

/** The rows of an answer: the service leaves out a list that has none. An answer without anything in it is none. */
export const rowsOf = (reply: unknown, name: string): Data[] =>
  isRecord(reply) && reply[name] === undefined ? [] : requireList(reply, name);

export const readPage =
  <Row>(name: string, read: (row: Data) => Row) =>
  (reply: unknown): FuturesPage<Row> => ({
    rows: rowsOf(reply, name).map(read),
    next: cursorOf(dataOf(reply).next_page_cursor),
  });
