import { catchError, from, map, type Observable, of, switchMap, throwError } from 'rxjs';
import { now } from '@/network/clock/now';
import type { TradingTokens } from '@/network/dependency/TradeDependency';
import { httpClient } from '@/platform/connection/httpClient';
import { AuthType, signingSecretOf, tokenTextOf } from './AuthType';
import { createRequestConfig } from './createRequestConfig';
import { ErrorGenerate } from './errors';
import type { Method, RequestOptions } from './RequestOptions';
import { envSignatureOf, signatureHeader } from './SignUtils';

export interface PreparedRequest {
  method: Method;
  /** Full URL with all query parameters, as it is sent and signed. */
  address: string;
  /** Body as it is sent and signed. */
  body?: string;
  headers: Record<string, string>;
}

/** Escapes the URL before it is signed, as the HTTP client would do so afterwards. */
const escaped = (address: string) => (URL.canParse(address) ? new URL(address).href : address);

/** Also returns the query parameters, for the app's own signature. */
const prepare = (method: Method, options: RequestOptions, tokens: TradingTokens) => {
  const { url, data, authType = AuthType.None, needBearer = true, needCommonParams } = options;
  const hasBody = method !== 'GET' && method !== 'DELETE';
  const text = typeof data === 'object' ? JSON.stringify(data) : data;
  const body = hasBody ? text : undefined;
  const query = hasBody || typeof data === 'string' ? undefined : { ...data };
  const { headers, params } = createRequestConfig(url, options.headers, query, needCommonParams);
  const address = escaped(httpClient.getUri({ url, params }));

  if (authType !== AuthType.None)
    headers.Authorization = (needBearer ? 'Bearer ' : '') + tokenTextOf(authType, tokens);
  return { request: { method, address, body, headers }, params };
};

/** Signs a request with the user's secret. The crypto library is loaded with the first signed request. */
const signForUser = async (request: PreparedRequest, secret: string): Promise<PreparedRequest> => {
  const { hmac } = await import('@/network/crypto/hmac');
  const { method, address, body = '', headers } = request;
  const path = address.replace(/^\w+:\/\/[^/]*/, '');
  const Timestamp = String(now());
  const Signature = hmac(method + path + body + Timestamp, secret);
  return { ...request, headers: { ...headers, Timestamp, Signature } };
};

/** Adds the app's own signature, which shows that it is unmodified: see `calcEnvSign`. */
const signForEnvironment = (
  request: PreparedRequest,
  url: string,
  params: Record<string, unknown>,
): Observable<PreparedRequest> =>
  envSignatureOf(request.method, url, params, request.body ?? '').pipe(
    map((sign) => ({ ...request, headers: { ...request.headers, ...signatureHeader(sign) } })),
    catchError((error: unknown) => throwError(() => ErrorGenerate.formatterError(error))),
  );

/** Adds the user's tokens and the signatures to a request. */
export const prepareRequest = (
  method: Method,
  options: RequestOptions,
  tokens: TradingTokens,
): Observable<PreparedRequest> => {
  const { url, authType = AuthType.None, signature, needRiskSignature } = options;
  const { request: prepared, params } = prepare(method, options, tokens);
  const signed = signature ? from(signForUser(prepared, signingSecretOf(authType, tokens))) : of(prepared);
  return needRiskSignature
    ? signed.pipe(switchMap((request) => signForEnvironment(request, url, params)))
    : signed;
};
