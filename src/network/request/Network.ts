import {
  catchError,
  defer,
  from,
  identity,
  map,
  type Observable,
  of,
  share,
  switchMap,
  tap,
  throwError,
} from 'rxjs';
import { containsUnknown } from '@/network/answer/fields';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { now, syncServerTime } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { TradingTokens } from '@/network/dependency/TradeDependency';
import { LogLevel } from '@/network/log/LogLevel';
import { getSessionNumber } from '@/network/user/userChange';
import { isRecord, toText } from '@/network/values';
import { httpClient } from '@/platform/connection/httpClient';
import { isOffline } from '@/platform/connection/isOffline';
import { AuthType, signingSecretOf, tokenTextOf } from './AuthType';
import { createRequestConfig } from './createRequestConfig';
import type { ErrorRecord } from './ErrorRecord';
import { ErrorGenerate, failBeforeSending } from './errors';
import { isRejection } from './isRejection';
import { convertReply, malformedReplyError, processRespFirst, resolveResponse } from './reply';
import type { Method, RequestOptions } from './RequestOptions';
import { attachRiskControlInfo } from './riskData';
import { send } from './send';
import { envSignatureOf, signatureHeader } from './SignUtils';
import { findAccessToken, requireTradingToken } from './tokens';

const needsTradingToken = ({ authType = AuthType.None, signature }: RequestOptions) =>
  signature === true || (authType !== AuthType.None && authType !== AuthType.Access);

/** Returns the tokens that a request needs. Fails if it is a trading request, and nobody is signed in. */
const getRequiredTokenInfo = (options: RequestOptions): Observable<TradingTokens> => {
  if (needsTradingToken(options)) return requireTradingToken();
  return options.authType ? findAccessToken().pipe(map((awsToken) => ({ awsToken }))) : of({});
};

/** `once` marks changes. A text is the id by which servers recognize a repeated one: adds it unless the request contains it. */
const withOwnId = (options: RequestOptions): RequestOptions => {
  const { once: requestId, url, data } = options;
  if (typeof requestId !== 'string' || `${url} ${toText(data)}`.includes(requestId)) return options;
  const id = { client_order_id: requestId };
  if (typeof data !== 'string' && !Array.isArray(data)) return { ...options, data: { ...data, ...id } };
  // Texts and lists have no fields, so that the id becomes a query parameter.
  return { ...options, url: httpClient.getUri({ url, params: id }) };
};

interface PreparedRequest {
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
const prepare = (method: Method, options: RequestOptions, token: TradingTokens) => {
  const { url, data, authType = AuthType.None, needBearer = true, needCommonParams } = options;
  const hasBody = method !== 'GET' && method !== 'DELETE';
  const text = typeof data === 'object' ? JSON.stringify(data) : data;
  const body = hasBody ? text : undefined;
  const query = hasBody || typeof data === 'string' ? undefined : { ...data };
  const { headers, params } = createRequestConfig(url, options.headers, query, needCommonParams);
  const address = escaped(httpClient.getUri({ url, params }));

  if (authType !== AuthType.None)
    headers.Authorization = (needBearer ? 'Bearer ' : '') + tokenTextOf(authType, token);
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

const sendPrepared = ({ method, address, body, headers }: PreparedRequest) =>
  send({ method, url: address, data: body, headers });

/** Logs the duration of a request if the app has enabled this. */
const reportRequestDuration = <T>(method: Method, url: string, reply: Observable<T>): Observable<T> =>
  defer(() => {
    const holder = getTradeDependencyInstance();
    if (!holder.tradeDependency?.requestLogEnable) return reply;
    const start = Date.now();
    const log = (end: string) =>
      holder.log(LogLevel.LEVEL_INFO, 'NetworkRequestDuration', `method=${method} url=${url} ${end}`);
    log('status=start');
    return reply.pipe(
      tap({
        error: () => log(`duration=${Date.now() - start}ms status=error`),
        complete: () => log(`duration=${Date.now() - start}ms status=success`),
      }),
    );
  });

/** Error codes for expired tokens. Servers check tokens before they process the request. */
const expiredCodes = new Set<unknown>([-10001, -16202, 40101612, 40101632]);

/** Synchronizes the clock with the servers. If it is wrong, an expired token can look valid. */
const clockCorrected$ = defer(fetchServerTime).pipe(
  tap((time) => {
    if (time !== undefined) syncServerTime(time);
  }),
  catchError(() => of(undefined)),
  share(),
);

/**
 * Completes when new tokens are available after the old ones were rejected as expired. Otherwise fails with the original error.
 */
const newTokens = (rejected: TradingTokens, options: RequestOptions, rejection: ErrorRecord) => {
  const session = getSessionNumber();
  const { discardTradingTokens, renewAccessToken } = getTradeDependencyInstance().tradeDependency ?? {};
  return clockCorrected$.pipe(
    switchMap(findAccessToken),
    switchMap((accessToken) => {
      if (needsTradingToken(options) && discardTradingTokens && session === getSessionNumber()) {
        // Discards the rejected token, so that the repeated request gets a new one.
        discardTradingTokens(rejected);
        return of(undefined);
      }
      // A rejected token that hasn't expired can mean that another device has ended the session. Renewing it shows whether so.
      return accessToken === rejected.awsToken && renewAccessToken ? renewAccessToken() : of(accessToken);
    }),
    map((accessToken) => {
      // Don't send the request with the token of another user.
      if (session !== getSessionNumber() || accessToken === rejected.awsToken) throw rejection;
    }),
    catchError(() => throwError(() => rejection)),
  );
};

/** Fails while offline. Nothing was sent then, so the result of a change is certain. */
const requireConnection = async <Ready>(ready: Ready): Promise<Ready> => {
  if (await isOffline())
    throw getTradeDependencyInstance().localizeError(ErrorGenerate.generateError('OFFLINE'));
  return ready;
};

/** Sends a request and checks the response. If its tokens have expired, repeats it once with new ones. */
const exchange = (method: Method, options: RequestOptions, isRetry = false): Observable<unknown> =>
  getRequiredTokenInfo(options).pipe(
    switchMap((token) => {
      const session = getSessionNumber();
      const { request: prepared, params } = prepare(method, options, token);
      const secret = signingSecretOf(options.authType ?? AuthType.None, token);
      const signed = options.signature ? from(signForUser(prepared, secret)) : of(prepared);
      const ready = options.needRiskSignature
        ? signed.pipe(switchMap((request) => signForEnvironment(request, options.url, params)))
        : signed;
      return ready.pipe(map((request) => ({ request, token, session })));
    }),
    options.once ? switchMap(requireConnection) : identity,
    // Errors up to here prove that the change wasn't sent.
    options.once ? catchError(failBeforeSending) : identity,
    switchMap(({ request, token, session }) =>
      // `processRespFirst` repeats queries after a timeout. Changes aren't repeated: servers may have processed them already.
      ((method === 'GET' && !options.once) || options.isQuestion ? processRespFirst : convertReply)(
        sendPrepared(request),
      ).pipe(
        catchError((error: ErrorRecord) => {
          const isExpired = Boolean(token.awsToken) && expiredCodes.has(error.code);
          if (isRetry || !isExpired || session !== getSessionNumber()) throw error;
          return newTokens(token, options, error).pipe(switchMap(() => exchange(method, options, true)));
        }),
      ),
    ),
  );

/** The error for changes that contain NaN or infinite numbers. */
const unknownNumberError = throwError(() =>
  getTradeDependencyInstance().localizeError(ErrorGenerate.generateError('FIGURE_UNKNOWN')),
);

/** Loads the texts of server errors before the first one is shown. */
const loadErrorTexts = (error: unknown) => {
  const { tradeDependency } = getTradeDependencyInstance();
  const loading = isRejection(error) ? tradeDependency?.loadRejectionTexts?.(error) : undefined;
  return from(loading ?? of(undefined)).pipe(switchMap(() => throwError(() => error)));
};

/** Only for callers that get the method as a parameter. All others use `Network`. */
export const request = (method: Method, options: RequestOptions): Observable<unknown> => {
  if (options.once && containsUnknown(options.data)) return unknownNumberError;
  const bodies = attachRiskControlInfo(method, withOwnId(options)).pipe(
    options.once ? catchError(failBeforeSending) : identity,
    switchMap((optionsWithId) => exchange(method, optionsWithId)),
  );
  const reply = options.needProcessResp === false ? bodies : resolveResponse(bodies);
  return reportRequestDuration(method, options.url, reply.pipe(catchError(loadErrorTexts)));
};

/**
 * Sends requests to the exchange. Functions return cold observables, which emit the data of the response once, or fail with an
 * `ErrorRecord`. Parse the data with `answer/fields`.
 */
export const Network = {
  get: (options: RequestOptions) => request('GET', options),
  post: (options: RequestOptions) => request('POST', options),
  patch: (options: RequestOptions) => request('PATCH', options),
  delete$: (options: RequestOptions) => request('DELETE', options),
  /** Requests a static JSON file. Fails if it isn't JSON, such as the sign-in page of a hotel's network. */
  getCDN: (url: string, headers?: RequestOptions['headers']) =>
    request('GET', { url, headers, needCommonParams: false, needProcessResp: false }).pipe(
      tap((file) => {
        if (!isRecord(file)) throw malformedReplyError(file);
      }),
    ),
};
