/*
 * Builds the streams that send HTTP requests through `send`, in layers. The inner functions merge
 * headers with common parameters, and `accept` turns each reply into a converted body or a
 * formatted error. `poster` and `getter` wrap these: they fetch the access token first if asked,
 * and unwrap the body with `resolveResponse` at the end. The trade functions put a trading token
 * in the headers and then go through `post` or `get`. Since `switchMap` joins the steps, nothing
 * is sent until the token or signature has arrived.
 */
import { catchError, map, type Observable, of, switchMap, throwError } from 'rxjs';
import type { HttpReply } from '@/platform/httpClient';
import { getTradeDependencyInstance } from '../dependency/holder';
import { AuthType, tokenTextOf } from './AuthType';
import { withCommonParams } from './commonParams';
import { ErrorGenerate } from './errors';
import { isRecord } from '../values';
import { Network } from './Network';
import { checkReply, unreadableReply, resolveResponse } from './reply';
import { send } from './send';
import { envSignatureOf } from './SignUtils';
import { requireAccessToken, requireTradingToken } from './tokens';

type Headers = Record<string, string>;
type Params = Record<string, unknown>;
type Body = Params | string;
/**
 * Runs inside the `map` of `accept`, so a converter may throw: the caller then receives a
 * formatted error record.
 */
type Convert<T> = (body: unknown) => T;

/** Names the trading key of a request. The signed-in user's current token is used for every key. */
interface TradingKey {
  market?: string;
  apiKey?: string;
  cloudKeyId?: string;
}

/**
 * The type is only the caller's claim. At runtime, nothing beyond the record check in `accept` has
 * looked at the fields.
 */
const asItIs = <T>(body: unknown) => body as T;

/**
 * The caller's headers are spread last, so a `Content-Type` given in the same spelling replaces
 * the JSON default.
 */
const createRequestConfig = (
  url: string,
  headers: Headers = {},
  params: Params = {},
  needCommonParams = true,
) => ({
  headers: { 'Content-Type': 'application/json', ...headers },
  params: withCommonParams(url, params, needCommonParams),
});

/** The reply's body, once it is known to be a success; an error record otherwise. */
const accept = <T>(reply: Observable<HttpReply>, convert: Convert<T>): Observable<T> =>
  reply.pipe(
    map((response) => {
      const body = checkReply(response);
      // Has to come before `convert`, which may then rely on getting a record.
      if (!isRecord(body)) throw unreadableReply(body);
      return convert(body);
    }),
    catchError((error: unknown) => throwError(() => ErrorGenerate.formatterError(error))),
  );

/** The environment's signature for a body that asks for it. The flag that asks is never sent. */
const configPostRiskSignature = (
  url: string,
  headers: Headers,
  params: Params,
  body: Body | undefined,
): Observable<{ headers: Headers; body?: Body }> => {
  // `in` looks for the field, not its value, so a flag set to false also goes on to be removed
  // below. Text bodies pass through unchanged and unsigned.
  if (!isRecord(body) || !('needRiskSignature' in body)) return of({ headers, body });
  const { needRiskSignature, ...sent } = body;
  // For example, `{ a: 1, needRiskSignature: false }` is sent as `{ a: 1 }` without a signature.
  if (!needRiskSignature) return of({ headers, body: sent });
  // Signs the body without the flag, together with the parameters that `send` receives. Changing
  // either of them after this step would leave a signature that doesn't belong to the request.
  return envSignatureOf('POST', url, params, JSON.stringify(sent)).pipe(
    map((sign) => ({ headers: { ...headers, 'X-Signature': sign }, body: sent })),
  );
};

const createPostRequestObservable = <T = unknown>(
  url: string,
  givenHeaders?: Headers,
  givenBody?: Body,
  convert: Convert<T> = asItIs,
): Observable<T> => {
  // Built once, so that the same `config.params` are signed and sent.
  const config = createRequestConfig(url, givenHeaders);
  const signed = configPostRiskSignature(url, config.headers, config.params, givenBody);
  const reply = signed.pipe(
    switchMap(({ headers, body }) =>
      send({ method: 'POST', url, params: config.params, headers, data: body }),
    ),
  );
  return accept(reply, convert);
};

/**
 * The outer call fixes the method, while the inner function keeps its own type parameter, so each
 * request can name its own result type.
 */
const withBody =
  (method: 'PUT' | 'PATCH') =>
  <T = unknown>(url: string, headers?: Headers, body?: Body, convert: Convert<T> = asItIs): Observable<T> =>
    accept(send({ method, url, data: body, ...createRequestConfig(url, headers) }), convert);

/**
 * The third argument is the query here, whereas the functions with a body take the body in that
 * place.
 */
const withoutBody =
  (method: 'GET' | 'DELETE') =>
  <T = unknown>(
    url: string,
    headers?: Headers,
    params?: Params,
    convert: Convert<T> = asItIs,
  ): Observable<T> =>
    accept(send({ method, url, ...createRequestConfig(url, headers, params) }), convert);

const createGetRequestObservableV2 = withoutBody('GET');
const createDeleteRequestObservableV2 = withoutBody('DELETE');

/** The headers with the access token, where the caller asks for it. */
const authorize = (headers: Headers, useAccessToken: boolean, prefix: '' | 'Bearer '): Observable<Headers> =>
  useAccessToken
    ? requireAccessToken().pipe(
        map((token) => ({
          ...headers,
          Authorization: prefix + token,
          'Content-Type': 'application/json;charset=UTF-8',
        })),
      )
    : of(headers);

/**
 * The prefix matters only with `useAccessToken`. `resolveResponse` comes last because the inner
 * function emits the whole body: from `{ code: 0, data: { x: 1 } }`, the caller gets `{ x: 1 }`.
 */
const poster =
  (prefix: '' | 'Bearer ') =>
  <T>(url: string, body?: Body, headers: Headers = {}, useAccessToken = false): Observable<T> =>
    authorize(headers, useAccessToken, prefix).pipe(
      switchMap((authorized) => createPostRequestObservable(url, authorized, body)),
      resolveResponse<T>,
    );

const getter =
  (create: typeof createGetRequestObservableV2, prefix: '' | 'Bearer ') =>
  <T>(url: string, params?: Params, headers: Headers = {}, useAccessToken = false): Observable<T> =>
    authorize(headers, useAccessToken, prefix).pipe(
      switchMap((authorized) => create(url, authorized, params)),
      resolveResponse<T>,
    );

/**
 * The trade functions reuse `post` and `get` with a finished `Authorization` header. They leave
 * `useAccessToken` false, as `authorize` would otherwise replace that header with the access
 * token.
 */
const post = poster('');
const get = getter(createGetRequestObservableV2, '');

/**
 * `Authorization` is set after the caller's headers and therefore wins over one given there. If no
 * trading token can be had, the stream fails before a request is made.
 */
const tradeHeaders = (url: string, authType: AuthType, headers: Headers = {}): Observable<Headers> =>
  requireTradingToken({ url }).pipe(
    map((token) => ({ ...headers, Authorization: `Bearer ${tokenTextOf(authType, token)}` })),
  );

/** The address with the parameters in its query; those without a value are left out. */
const buildUrlWithCommonParams = (url: string, params: Params = {}): string => {
  // Only null and undefined are dropped; 0, false and empty texts stay. `{ a: 0, b: null, c: 'x y'
  // }` becomes `a=0&c=x%20y`. Names are inserted unencoded, so they must already suit a URL.
  const query = Object.entries(params)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&');
  // Without this, an address with nothing to add would end in a bare `?` or `&`.
  if (!query) return url;
  // Continues an existing query: `/p?x=1` with `a=0` becomes `/p?x=1&a=0`.
  return url + (url.includes('?') ? '&' : '?') + query;
};

/**
 * The older request functions, each a cold stream. They have no token kinds and send nothing a second time; new code
 * uses `Network`.
 */
export const ObservableUtils = {
  post,
  postV2: poster('Bearer '),
  get,
  getV2: getter(createGetRequestObservableV2, 'Bearer '),
  delete: getter(createDeleteRequestObservableV2, 'Bearer '),

  postWithTradeAuthV3: <T>(url: string, _key: TradingKey, body?: Body, headers?: Headers) =>
    tradeHeaders(url, AuthType.Spot, headers).pipe(switchMap((authorized) => post<T>(url, body, authorized))),
  getWithTradeAuthV3: <T>(url: string, _key: TradingKey, params?: Params, headers?: Headers) =>
    tradeHeaders(url, AuthType.Spot, headers).pipe(
      switchMap((authorized) => get<T>(url, params, authorized)),
    ),
  // Takes no headers from the caller. `AuthType.AccessAndSpot` makes `tokenTextOf` choose a
  // different token text than for `getWithTradeAuthV3`.
  getWithAccessAndSpotAuth: <T>(url: string, _key: TradingKey, params?: Params) =>
    tradeHeaders(url, AuthType.AccessAndSpot).pipe(
      switchMap((authorized) => get<T>(url, params, authorized)),
    ),
  postWithAccessAndSpotAuth: <T>(url: string, _key: TradingKey, body?: Body) =>
    tradeHeaders(url, AuthType.AccessAndSpot).pipe(switchMap((authorized) => post<T>(url, body, authorized))),

  /** The whole HTTP reply, unchecked, or the HTTP client's own error. */
  postThrowable: (url: string, body?: Body, headers: Headers = {}, useAccessToken = false) =>
    authorize(headers, useAccessToken, '').pipe(
      switchMap((authorized) =>
        send({ method: 'POST', url, data: body, ...createRequestConfig(url, authorized) }),
      ),
    ),

  createPostRequestObservable,
  createGetRequestObservableV2,
  // Has no parameter argument, so the converter moves up to third place. Passing undefined lets
  // the defaults apply, both for the parameters and for a converter left out.
  createGetRequestObservable: <T = unknown>(url: string, headers?: Headers, convert?: Convert<T>) =>
    createGetRequestObservableV2(url, headers, undefined, convert),
  createPutRequestObservable: withBody('PUT'),
  createPatchRequestObservable: withBody('PATCH'),
  createDeleteRequestObservableV2,

  // The caller's values replace common ones of the same name. A null or undefined value even
  // removes the common parameter, because `buildUrlWithCommonParams` drops it after the merge.
  _buildUrlWithParam: (url: string, params: Params = {}) =>
    buildUrlWithCommonParams(url, {
      ...getTradeDependencyInstance().getRunTimeHost().commonParam,
      ...params,
    }),
  buildUrlWithCommonParams,
  getCDN: Network.getCDN,
};
