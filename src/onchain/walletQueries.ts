import { map, type Observable } from 'rxjs';
import type { PagedListQuery } from '@/component/list/usePagedList';
import {
  type Data,
  requireList,
  toOptionalText,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { type CallableQuery, createQueryFactory } from '@/network/query/createQueryFactory';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  queryWithOptionalAuth,
  sendQuery,
} from '@/network/request/requests';

// Creates the requests to the wallet's services. `WalletAccountService` combines them. The `request…` functions differ in their
// sign-in and HTTP method. For each of them, a function such as `userQuery` creates cached queries.

const pageSize = 20;

type SendRequest = (path: string, data?: Fields) => Observable<unknown>;

const accountPath = '/wallet/v1/';
/** Requests data of the user. */
export const requestAsUser: SendRequest = (path, data) =>
  sendQuery(hosts().walletAccountHost + accountPath + path, data);
/** Requests public data, including the user's own if signed in. */
export const requestWithOptionalAuth: SendRequest = (path, data) =>
  queryWithOptionalAuth(hosts().walletAccountHost + accountPath + path, data);
/** Requests public data of tokens and traders, without the user's token: these responses are the same for all users. */
export const requestPublicData: SendRequest = (path, data) =>
  sendQuery(`${hosts().walletAccountHost}/quotation/v1/${path}`, data, { authType: AuthType.None });
/** Requests data of the user with POST, for services that expect the parameters in the body. */
const requestWithBody: SendRequest = (path, data = {}) =>
  queryWithBody(hosts().walletAccountHost + accountPath + path, data, { authType: AuthType.Access });

export const service = 'onchain';
export const userQuery = createQueryFactory(service, requestAsUser);
export const optionalAuthQuery = createQueryFactory(service, requestWithOptionalAuth);
export const publicQuery = createQueryFactory(service, requestPublicData);
export const bodyQuery = createQueryFactory(service, requestWithBody);

/** Reads a text from a response that is either the text itself or a record with it. */
export const textIn = (response: unknown, name: string) =>
  toOptionalText(response) ?? toOptionalText(toRecordOrEmpty(response)[name]);

/** Requests public data whose response is a list without a record around it. */
export const publicListQuery = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
): CallableQuery<Item[]> => ({
  key: [service, path, data],
  queryFn: () => requestPublicData(path, data).pipe(map((response) => requireList(response).map(convert))),
});

/** Requests a paged list, whose rows are in the field `rowsField` of each response. */
export const pagedQuery = <Item>(
  send: SendRequest,
  path: string,
  data: Fields,
  rowsField: string,
  convert: (item: Data) => Item,
): PagedListQuery<Item> => ({
  key: [service, path, data],
  queryFn: (cursor) =>
    send(path, omitEmptyFields({ limit: pageSize, ...data, cursor })).pipe(
      map((response) => {
        const rows = requireList(response, rowsField).map(convert);
        // A page without rows is the last one, even if it has a token for another page.
        return { rows, next: rows.length ? toPageCursor(toRecordOrEmpty(response).next) : undefined };
      }),
    ),
});

/** Converts the list in the field `name` of a response. */
export const listIn =
  <Item>(name: string, convert: (item: Data) => Item) =>
  (response: Data): Item[] =>
    requireList(response, name).map(convert);
