// Spare: the older interface of the network layer. No page uses it at present, but its functions and their names have to stay. New
// code uses `Network`.

import { map, type Observable, of, switchMap } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType, tokenTextOf } from '@/network/request/AuthType';
import { createRequestConfig } from '@/network/request/createRequestConfig';
import { Network, request } from '@/network/request/Network';
import { malformedReplyError } from '@/network/request/reply';
import type { Method } from '@/network/request/RequestOptions';
import { send } from '@/network/request/send';
import { requireAccessToken, requireTradingToken } from '@/network/request/tokens';
import { isRecord } from '@/network/values';
import { httpClient } from '@/platform/connection/httpClient';

type Headers = Record<string, string>;
type Params = Record<string, unknown>;
type Body = Params | string;

/** Trading key of a request. Ignored: each request uses the current token of the signed-in user. */
interface TradingKey {
  market?: string;
  apiKey?: string;
  cloudKeyId?: string;
}

/** Separates the flag `needRiskSignature` from a body. It requests a signature, and is never sent. */
const readBody = (data?: Body): { data?: Body; needRiskSignature?: boolean } => {
  if (!isRecord(data) || !('needRiskSignature' in data)) return { data };
  const { needRiskSignature, ...sent } = data;
  return { data: sent, needRiskSignature: Boolean(needRiskSignature) };
};

/** Returns a function that sends a request, and emits the whole body of a successful response, converted by `convert`. */
const requestWholeBody =
  (method: Method) =>
  <T = unknown>(url: string, headers?: Headers, data?: Body, convert = (body: unknown) => body as T) =>
    request(method, { url, headers, ...readBody(data), once: true, needProcessResp: false }).pipe(
      map((body) => {
        if (!isRecord(body)) throw malformedReplyError(body);
        return convert(body);
      }),
    );

/** Adds the access token to the headers if `useAccessToken` is true. */
const authorize = (headers: Headers, useAccessToken: boolean, prefix: string): Observable<Headers> => {
  if (!useAccessToken) return of(headers);
  const contentType = { 'Content-Type': 'application/json;charset=UTF-8' };
  return requireAccessToken().pipe(
    map((token) => ({ ...headers, Authorization: prefix + token, ...contentType })),
  );
};

/**
 * Returns a function that sends a request, with the access token if `useAccessToken` is true. `prefix` precedes the token in its
 * header, as servers expect different formats.
 */
const requestWithAccessToken =
  (method: Method, prefix: '' | 'Bearer ') =>
  (url: string, data?: Body, headers: Headers = {}, useAccessToken = false): Observable<unknown> =>
    authorize(headers, useAccessToken, prefix).pipe(
      switchMap((authorized) => request(method, { url, headers: authorized, ...readBody(data), once: true })),
    );

/** Returns a function that sends a request with the trading token. */
const requestWithTradingToken =
  (method: Method, authType: AuthType) =>
  (url: string, _key: TradingKey, data?: Body, headers?: Headers): Observable<unknown> =>
    requireTradingToken({ url }).pipe(
      map((token) => ({ ...headers, Authorization: `Bearer ${tokenTextOf(authType, token)}` })),
      switchMap((authorized) => requestWithAccessToken(method, '')(url, data, authorized)),
    );

/** Adds parameters to the query of a URL. Omits those without a value. */
const addToQuery = (url: string, params?: Params): string => httpClient.getUri({ url, params });

const getWholeBody = requestWholeBody('GET');

/** Older functions for requests. Each request is sent once, without automatic retries. */
export const ObservableUtils = {
  // With the access token as it is:
  get: requestWithAccessToken('GET', ''),
  post: requestWithAccessToken('POST', ''),

  // With "Bearer" before the access token:
  getV2: requestWithAccessToken('GET', 'Bearer '),
  postV2: requestWithAccessToken('POST', 'Bearer '),
  delete: requestWithAccessToken('DELETE', 'Bearer '),

  // With the trading token:
  postWithTradeAuthV3: requestWithTradingToken('POST', AuthType.Spot),
  getWithTradeAuthV3: requestWithTradingToken('GET', AuthType.Spot),
  getWithAccessAndSpotAuth: requestWithTradingToken('GET', AuthType.AccessAndSpot),
  postWithAccessAndSpotAuth: requestWithTradingToken('POST', AuthType.AccessAndSpot),

  /** Emits the whole HTTP response unchecked. Fails with the error of the HTTP client. */
  postThrowable: (url: string, data?: Body, headers: Headers = {}, useAccessToken = false) =>
    authorize(headers, useAccessToken, '').pipe(
      switchMap((authorized) => send({ method: 'POST', url, data, ...createRequestConfig(url, authorized) })),
    ),

  // These emit the whole body of the response:
  createGetRequestObservable: <T>(url: string, headers?: Headers, convert?: (body: unknown) => T) =>
    getWholeBody(url, headers, undefined, convert),
  createGetRequestObservableV2: getWholeBody,
  createPostRequestObservable: requestWholeBody('POST'),
  createPutRequestObservable: requestWholeBody('PUT'),
  createPatchRequestObservable: requestWholeBody('PATCH'),
  createDeleteRequestObservableV2: requestWholeBody('DELETE'),

  /** Callers pass the parameters that all requests have in common. */
  buildUrlWithCommonParams: addToQuery,
  /** Adds the common parameters itself. */
  _buildUrlWithParam: (url: string, params?: Params) =>
    addToQuery(url, { ...getTradeDependencyInstance().getRunTimeHost().commonParam, ...params }),
  getCDN: Network.getCDN,
};
