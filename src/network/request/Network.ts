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
import type { TradingToken } from '@/network/dependency/TradeDependency';
import { LogLevel } from '@/network/log/LogLevel';
import { getSessionNumber } from '@/network/user/userChange';
import { isRecord, toText } from '@/network/values';
import { httpClient } from '@/platform/connection/httpClient';
import { isOffline } from '@/platform/connection/isOffline';
import { AuthType, secretOf, tokenTextOf } from './AuthType';
import { createRequestConfig } from './createRequestConfig';
import type { ErrorRecord } from './ErrorRecord';
import { ErrorGenerate, failUnsent } from './errors';
import { isRefusal } from './isRefusal';
import { acceptReply, malformedReplyError, processRespFirst, resolveResponse } from './reply';
import type { Method, RequestOptions } from './RequestOptions';
import { attachRiskControlInfo } from './riskData';
import { send } from './send';
import { envSignatureOf, signatureHeader } from './SignUtils';
import { findAccessToken, requireTradingToken } from './tokens';

const needsTradingToken = ({ authType = AuthType.None, signature }: RequestOptions) =>
  signature === true || (authType !== AuthType.None && authType !== AuthType.Access);

/** The tokens that a request needs; an error when nobody is signed in to trade. */
const getRequiredTokenInfo = (options: RequestOptions): Observable<TradingToken> => {
  if (needsTradingToken(options)) return requireTradingToken();
  return options.authType ? findAccessToken().pipe(map((awsToken) => ({ awsToken }))) : of({});
};

/** The request with the id under which a change is booked once, unless it holds that already. */
const withOwnId = (options: RequestOptions): RequestOptions => {
  const { once, url, data } = options;
  if (typeof once !== 'string' || `${url} ${toText(data)}`.includes(once)) return options;
  const id = { client_order_id: once };
  if (typeof data !== 'string' && !Array.isArray(data)) return { ...options, data: { ...data, ...id } };
  // A body that is a text or a list has no room for the id: it goes into the address.
  return { ...options, url: httpClient.getUri({ url, params: id }) };
};

interface PreparedRequest {
  method: Method;
  /** With all query parameters, as it is sent and signed. */
  address: string;
  /** The text that is sent and signed. */
  body?: string;
  headers: Record<string, string>;
}

/** The address as it travels: what is still to be escaped would be escaped on the way, after it was signed. */
const escaped = (address: string) => (URL.canParse(address) ? new URL(address).href : address);

const prepare = (method: Method, options: RequestOptions, token: TradingToken) => {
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

/** Signs the request with the user's secret. The means to sign are loaded with the first request that needs them. */
const signForUser = async (request: PreparedRequest, secret: string): Promise<PreparedRequest> => {
  const { hmac } = await import('@/network/crypto/hmac');
  const { method, address, body = '', headers } = request;
  const path = address.replace(/^\w+:\/\/[^/]*/, '');
  const Timestamp = String(now());
  const Signature = hmac(method + path + body + Timestamp, secret);
  return { ...request, headers: { ...headers, Timestamp, Signature } };
};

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

/** Logs how long a request took, where the app asks for it. */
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

/** How the services say that a token has run out. They do so before they act. */
const expiredCodes = new Set<unknown>([-10001, -16202, 40101612, 40101632]);

/** Takes over the servers' time, by which a token can have run out that was good by the phone's. */
const clockCorrected$ = defer(fetchServerTime).pipe(
  tap((time) => {
    if (time !== undefined) syncServerTime(time);
  }),
  catchError(() => of(undefined)),
  share(),
);

/** Answers once there are other tokens than those that a service has refused as expired; else ends with its refusal. */
const newTokens = (refused: TradingToken, options: RequestOptions, refusal: ErrorRecord) => {
  const turn = getSessionNumber();
  const { renewTradingToken, renewAccessToken } = getTradeDependencyInstance().tradeDependency ?? {};
  return clockCorrected$.pipe(
    switchMap(findAccessToken),
    switchMap((accessToken) => {
      if (needsTradingToken(options) && renewTradingToken && turn === getSessionNumber()) {
        renewTradingToken(refused);
        return of(undefined);
      }
      // A token that has not expired is refused if another device has ended the sign-in. Only renewing the token tells whether it has.
      return accessToken === refused.awsToken && renewAccessToken ? renewAccessToken() : of(accessToken);
    }),
    map((accessToken) => {
      // The next user's token is no new one for this request.
      if (turn !== getSessionNumber() || accessToken === refused.awsToken) throw refusal;
    }),
    catchError(() => throwError(() => refusal)),
  );
};

/** Without a network, nothing leaves the phone: nobody needs to wonder what became of a change. */
const stopOffline = async <Ready>(ready: Ready): Promise<Ready> => {
  if (await isOffline())
    throw getTradeDependencyInstance().localizeError(ErrorGenerate.generateError('OFFLINE'));
  return ready;
};

/** Sends a request and checks its reply; with fresh tokens once more when its own had run out. */
const exchange = (method: Method, options: RequestOptions, isSecond = false): Observable<unknown> =>
  getRequiredTokenInfo(options).pipe(
    switchMap((token) => {
      const turn = getSessionNumber();
      const { request: prepared, params } = prepare(method, options, token);
      const secret = secretOf(options.authType ?? AuthType.None, token);
      const signed = options.signature ? from(signForUser(prepared, secret)) : of(prepared);
      const ready = options.needRiskSignature
        ? signed.pipe(switchMap((request) => signForEnvironment(request, options.url, params)))
        : signed;
      return ready.pipe(map((request) => ({ request, token, turn })));
    }),
    options.once ? switchMap(stopOffline) : identity,
    options.once ? catchError(failUnsent) : identity,
    switchMap(({ request, token, turn }) =>
      // Only questions are sent again after a time-out. The servers may have carried out anything else whose answer was lost.
      ((method === 'GET' && !options.once) || options.isQuestion ? processRespFirst : acceptReply)(
        sendPrepared(request),
      ).pipe(
        catchError((error: ErrorRecord) => {
          const isExpired = Boolean(token.awsToken) && expiredCodes.has(error.code);
          if (isSecond || !isExpired || turn !== getSessionNumber()) throw error;
          return newTokens(token, options, error).pipe(switchMap(() => exchange(method, options, true)));
        }),
      ),
    ),
  );

/** Nothing moves money by a figure that nobody knows. */
const figureUnknown = throwError(() =>
  getTradeDependencyInstance().localizeError(ErrorGenerate.generateError('FIGURE_UNKNOWN')),
);

/** The first refusal brings the words for all of them. */
const waitForWords = (error: unknown) => {
  const { tradeDependency } = getTradeDependencyInstance();
  const coming = isRefusal(error) ? tradeDependency?.loadRefusalTexts?.(error) : undefined;
  return from(coming ?? of(undefined)).pipe(switchMap(() => throwError(() => error)));
};

export const request = (method: Method, options: RequestOptions): Observable<unknown> => {
  if (options.once && containsUnknown(options.data)) return figureUnknown;
  const bodies = attachRiskControlInfo(method, withOwnId(options)).pipe(
    options.once ? catchError(failUnsent) : identity,
    switchMap((asked) => exchange(method, asked)),
  );
  const reply = options.needProcessResp === false ? bodies : resolveResponse(bodies);
  return reportRequestDuration(method, options.url, reply.pipe(catchError(waitForWords)));
};

/**
 * The road of every request to the exchange. Each function gives a cold stream: it sends when it is subscribed, gives
 * the reply's data once, or ends with one error record. What the data hold is for `answer/fields` to read.
 */
export const Network = {
  get: (options: RequestOptions) => request('GET', options),
  post: (options: RequestOptions) => request('POST', options),
  patch: (options: RequestOptions) => request('PATCH', options),
  delete$: (options: RequestOptions) => request('DELETE', options),
  /** A static JSON file, as it is. The sign-in page of some hotel is none. */
  getCDN: (url: string, headers?: RequestOptions['headers']) =>
    request('GET', { url, headers, needCommonParams: false, needProcessResp: false }).pipe(
      tap((file) => {
        if (!isRecord(file)) throw malformedReplyError(file);
      }),
    ),
};
