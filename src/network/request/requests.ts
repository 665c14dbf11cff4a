import {
  catchError,
  EMPTY,
  exhaustMap,
  map,
  type Observable,
  of,
  switchMap,
  takeWhile,
  throwError,
  timer,
} from 'rxjs';
import { toOptionalId } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';
import { AuthType } from './AuthType';
import { Network } from './Network';
import { malformedReplyError } from './reply';
import type { RequestOptions } from './RequestOptions';
import { findAccessToken } from './tokens';

// Functions for common requests. Parse their responses with `answer/fields`:
//
//     sendQuery(`${hosts().stakingHost}/balance/`, { coin }).pipe(map(readBalance))
//
// For guests, `sendQuery` fails, `queryWithOptionalAuth` sends the query without a token, and `queryForUser` sends nothing.

/** Current base URLs of the servers. */
export const hosts = () => getTradeDependencyInstance().getRunTimeHost();

type Options = Omit<RequestOptions, 'url' | 'data' | 'once' | 'isQuery'>;
export type Fields = Record<string, unknown>;

/** Older services expect the access token without "Bearer ". */
export const rawToken: Options = { needBearer: false };

/** Removes empty fields: servers would read them as values. */
export const omitEmptyFields = (fields: Fields): Fields =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  );

/** Sends a query with the user's access token, so it fails for guests. Pass `AuthType.None` for public data. */
export const sendQuery = (url: string, data: Fields = {}, options: Options = {}): Observable<unknown> =>
  Network.get({ url, data, authType: AuthType.Access, ...options });

/** Sends a public query. If the user is signed in, the response also contains what they like, follow and copy. */
export const queryWithOptionalAuth = (url: string, data?: Fields): Observable<unknown> =>
  findAccessToken().pipe(
    switchMap((token) => sendQuery(url, data, { authType: token ? AuthType.Access : AuthType.None })),
  );

/** Sends a query only if the user is signed in. Otherwise emits the default value. */
export const queryForUser = <Value>(request: () => Observable<Value>, otherwise: Value): Observable<Value> =>
  findAccessToken().pipe(switchMap((token) => (token ? request() : of(otherwise))));

/**
 * Sends a query with POST, if its parameters are too long for a URL. Unlike `sendQuery`, it sends no token by default.
 * `isQuery` marks it as repeatable after a timeout, like queries with GET.
 */
export const queryWithBody = (url: string, data: Fields, options: Options = {}): Observable<unknown> =>
  Network.post({ url, data, authType: AuthType.None, isQuery: true, ...options });

/**
 * Creates, edits or moves something, for which some services expect GET. Sent once, with an id by which servers recognize
 * repetitions.
 */
export const sendChange = (
  url: string,
  data: Fields | Fields[] | string = {},
  {
    once: requestId = randomId(),
    method = 'post',
    ...options
  }: Options & { once?: string; method?: 'post' | 'patch' | 'get' | 'delete$' } = {},
): Observable<unknown> =>
  Network[method]({ url, data, authType: AuthType.Access, ...options, once: requestId });

/** Reads the id of a created record. A response without an id leaves the result unknown. */
export const readCreatedId =
  <Name extends string>(name: Name) =>
  (reply: unknown): Record<Name, string> => {
    const id = isRecord(reply) ? toOptionalId(reply[name]) : undefined;
    if (id === undefined) throw malformedReplyError(reply);
    return { [name]: id } as Record<Name, string>;
  };

/** Emits whether a change succeeded. Fails if the response was lost. */
export const toSuccessFlag = (reply: Observable<unknown>): Observable<boolean> =>
  reply.pipe(
    map(() => true),
    catchError((error: unknown) =>
      isRecord(error) && error.isUnknown ? throwError(() => error) : of(false),
    ),
  );

/** Requests immediately, and then every `period` milliseconds while `isWanted` returns true. Failed requests are skipped. */
export const poll = <Value>(
  period: number,
  request: () => Observable<Value>,
  isWanted = () => true,
): Observable<Value> =>
  timer(0, period).pipe(
    takeWhile((count) => count === 0 || isWanted()),
    exhaustMap(() => request().pipe(catchError(() => EMPTY))),
  );
