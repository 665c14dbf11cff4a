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
import { idOf } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';
import { AuthType } from './AuthType';
import { Network } from './Network';
import { malformedReplyError } from './reply';
import type { RequestOptions } from './RequestOptions';
import { findAccessToken } from './tokens';

// The usual ways to ask and to change something. Nobody knows what an answer holds before it is read (`answer/fields`):
//
//     question(`${hosts().stakingHost}/balance/`, { coin }).pipe(map(readBalance))

/** The addresses of the servers, as they are now. */
export const hosts = () => getTradeDependencyInstance().getRunTimeHost();

type Options = Omit<RequestOptions, 'url' | 'data' | 'once' | 'isQuestion'>;
export type Fields = Record<string, unknown>;

/** The older services take the access token as it is. */
export const rawToken: Options = { needBearer: false };

/** Leaves out what is not given: a field that is there counts, whatever stands in it. */
export const given = (fields: Fields): Fields =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  );

export const question = (url: string, data: Fields = {}, options: Options = {}): Observable<unknown> =>
  Network.get({ url, data, authType: AuthType.Access, ...options });

/** Asks what everybody may know. Where there is a user, the answer also tells what they like, follow and copy. */
export const askWithOptionalAuth = (url: string, data?: Fields): Observable<unknown> =>
  findAccessToken().pipe(
    switchMap((token) => question(url, data, { authType: token ? AuthType.Access : AuthType.None })),
  );

/** Asks for the signed-in user; a guest gets the other answer without a request. */
export const askForUser = <Value>(request: () => Observable<Value>, otherwise: Value): Observable<Value> =>
  findAccessToken().pipe(switchMap((token) => (token ? request() : of(otherwise))));

/** A question that is too long for an address. */
export const askWithBody = (url: string, data: Fields, options: Options = {}): Observable<unknown> =>
  Network.post({ url, data, authType: AuthType.None, isQuestion: true, ...options });

/** Changes something at the servers: sent once, under an id by which they know it again. */
export const sendChange = (
  url: string,
  data: Fields | Fields[] | string = {},
  {
    once = randomId(),
    method = 'post',
    ...options
  }: Options & { once?: string; method?: 'post' | 'patch' | 'get' | 'delete$' } = {},
): Observable<unknown> => Network[method]({ url, data, authType: AuthType.Access, ...options, once });

/** The id of what was created. An answer without it is no "no": nobody knows what has come of the request. */
export const createdAs =
  <Name extends string>(name: Name) =>
  (reply: unknown): Record<Name, string> => {
    const id = isRecord(reply) ? idOf(reply[name]) : undefined;
    if (id === undefined) throw malformedReplyError(reply);
    return { [name]: id } as Record<Name, string>;
  };

/** Whether a change was made. A lost answer is no "no": it stays an error. */
export const worked = (reply: Observable<unknown>): Observable<boolean> =>
  reply.pipe(
    map(() => true),
    catchError((error: unknown) =>
      isRecord(error) && error.isUnknown ? throwError(() => error) : of(false),
    ),
  );

/** Asks at once, and then again and again while that is wanted. A failure only costs its turn: the last answer stays. */
export const poll = <Value>(
  period: number,
  request: () => Observable<Value>,
  isWanted = () => true,
): Observable<Value> =>
  timer(0, period).pipe(
    takeWhile((count) => count === 0 || isWanted()),
    exhaustMap(() => request().pipe(catchError(() => EMPTY))),
  );
