import { catchError, defer, from, map, type Observable, of, switchMap, tap, throwError } from 'rxjs';
import { containsUnknown } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { getSessionNumber } from '@/network/user/userChange';
import { isRecord, toText } from '@/network/values';
import { httpClient } from '@/platform/connection/httpClient';
import { isOffline } from '@/platform/connection/isOffline';
import type { ErrorRecord } from './ErrorRecord';
import { ErrorGenerate, failBeforeSending } from './errors';
import { isRejection } from './isRejection';
import { prepareRequest } from './prepareRequest';
import { isTokenExpired, renewTokens } from './renewTokens';
import {
  convertReply,
  malformedReplyError,
  processRespFirst as convertQueryReply,
  resolveResponse,
} from './reply';
import type { Method, RequestOptions } from './RequestOptions';
import { attachRiskControlInfo } from './riskData';
import { send } from './send';
import { getRequiredTokenInfo } from './tokens';

// Each request passes these steps:
//
// 1. `request` adds the request id of a change, and data about the device.
// 2. `addTokensAndSign` adds the user's tokens and the signatures.
// 3. `send` sends it, and `convertReply` returns the body of the response. For queries, `convertQueryReply` does so. In `reply.ts`,
//    its name is `processRespFirst`.
// 4. If the tokens have expired, `sendWithTokenRenewal` repeats steps 2 and 3 once.
// 5. `resolveResponse` returns the data in the body.
//
// The option `once` marks changes, such as orders. An error before step 3 proves that nothing was changed, so `failBeforeSending`
// marks it as certain.

/** Adds the id of a change (`once`), by which servers recognize repetitions, unless the request already contains it. */
const withRequestId = (options: RequestOptions): RequestOptions => {
  const { once: requestId, url, data } = options;
  if (typeof requestId !== 'string' || `${url} ${toText(data)}`.includes(requestId)) return options;
  const id = { client_order_id: requestId };
  if (typeof data !== 'string' && !Array.isArray(data)) return { ...options, data: { ...data, ...id } };
  // Texts and lists have no fields, so that the id becomes a query parameter.
  return { ...options, url: httpClient.getUri({ url, params: id }) };
};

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

/** Fails while offline. Nothing was sent then, so the result of a change is certain. */
const requireConnection = async <Ready>(ready: Ready): Promise<Ready> => {
  if (await isOffline())
    throw getTradeDependencyInstance().localizeError(ErrorGenerate.generateError('OFFLINE'));
  return ready;
};

/** Adds the tokens of the signed-in user and the signatures. Emits the tokens, too, as they may have to be renewed. */
const addTokensAndSign = (method: Method, options: RequestOptions) => {
  const prepared = getRequiredTokenInfo(options).pipe(
    switchMap((tokens) => {
      const session = getSessionNumber();
      return prepareRequest(method, options, tokens).pipe(map((request) => ({ request, tokens, session })));
    }),
  );
  // Errors up to here prove that the change wasn't sent.
  return options.once ? prepared.pipe(switchMap(requireConnection), catchError(failBeforeSending)) : prepared;
};

/** Sends a request and checks the response. If its tokens have expired, repeats it once with new ones. */
const sendWithTokenRenewal = (
  method: Method,
  options: RequestOptions,
  { isRetry = false } = {},
): Observable<unknown> => {
  const isQuery = (method === 'GET' && !options.once) || options.isQuery;
  // `convertQueryReply` repeats queries after a timeout. Changes aren't repeated: servers may have processed them already.
  const readReply = isQuery ? convertQueryReply : convertReply;
  return addTokensAndSign(method, options).pipe(
    switchMap(({ request: { address, body, headers }, tokens, session }) =>
      readReply(send({ method, url: address, data: body, headers })).pipe(
        catchError((error: ErrorRecord) => {
          const isSameUser = session === getSessionNumber();
          const canRenew = Boolean(tokens.awsToken) && isTokenExpired(error);
          if (isRetry || !canRenew || !isSameUser) throw error;
          return renewTokens(tokens, options, error).pipe(
            switchMap(() => sendWithTokenRenewal(method, options, { isRetry: true })),
          );
        }),
      ),
    ),
  );
};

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

/** Sends a request, and returns the data of the response. Use `Network` instead, unless the method is a parameter. */
export const request = (method: Method, options: RequestOptions): Observable<unknown> => {
  if (options.once && containsUnknown(options.data)) return unknownNumberError;
  const prepared = attachRiskControlInfo(method, withRequestId(options));
  // Adding device data can fail. The change wasn't sent then.
  const ready = options.once ? prepared.pipe(catchError(failBeforeSending)) : prepared;
  const bodies = ready.pipe(switchMap((finalOptions) => sendWithTokenRenewal(method, finalOptions)));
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
