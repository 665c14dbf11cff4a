import type { Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { AccountTradeType } from '@/network/edition/edition';
import { type Fields, given, hosts, question, sendChange } from '@/trade_api/requests';

/** The account whose money all futures requests are about. */
export const FutureAccountType = AccountTradeType.trader;

/** The tokens of the account that a request is about; the request is signed with their secret. */
const signedAs = (accountType: AccountTradeType = FutureAccountType) => ({
  authType: accountType === AccountTradeType.bot ? AuthType.Spot : AuthType.Trader,
  signature: true,
});

/** Asks the futures service. */
export const askFutures = <Reply>(
  path: string,
  query: Fields = {},
  accountType?: AccountTradeType,
): Observable<Reply> => question(`${hosts().futureApiHostV2}${path}`, given(query), signedAs(accountType));

/** Changes something at the futures service: sent once, under an id by which it knows the change again. */
export const changeFutures = <Reply>(
  path: string,
  data: Fields = {},
  { accountType, ...options }: { accountType?: AccountTradeType; once?: string } = {},
): Observable<Reply> =>
  sendChange(`${hosts().futureApiHostV2}${path}`, data, { ...signedAs(accountType), ...options });

/** Takes something back at the futures service, such as an order that waits. */
export const deleteAtFutures = (path: string): Observable<unknown> =>
  Network.delete$({ url: `${hosts().futureApiHostV2}${path}`, ...signedAs(), once: true });

/** A page of a list, and where the next one begins; nothing at the end. */
export interface FuturesPage<Row> {
  rows: Row[];
  next?: string;
}

export const pageOf = <Row>(reply: Fields | undefined, name: string): FuturesPage<Row> => ({
  rows: Array.isArray(reply?.[name]) ? (reply[name] as Row[]) : [],
  next: typeof reply?.next_page_cursor === 'string' ? reply.next_page_cursor || undefined : undefined,
});
