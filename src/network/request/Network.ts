import { catchError, defer, first, from, map, type Observable, of, switchMap, tap, throwError } from 'rxjs';
import { httpClient } from '@/platform/httpClient';
import { now } from '../clock/now';
import { getTradeDependencyInstance } from '../dependency/holder';
import type { TradingToken } from '../dependency/TradeDependency';
import { LogLevel } from '../log/LogLevel';
import { AuthType, secretOf, tokenTextOf } from './AuthType';
import { withCommonParams } from './commonParams';
import { ErrorGenerate } from './errors';
import type { Method, RequestOptions } from './RequestOptions';
import { processRespFirst, resolveResponse } from './reply';
import { attachRiskControlInfo } from './riskData';
import { send } from './send';
import { envSignatureOf } from './SignUtils';
import { requireTradingToken } from './tokens';

/** The tokens that a request needs; an error when nobody is signed in to trade. */
const getRequiredTokenInfo = ({
  authType = AuthType.None,
  signature,
}: RequestOptions): Observable<TradingToken> => {
  const holder = getTradeDependencyInstance();
  if (authType === AuthType.None && !signature) return of({});
  if (authType === AuthType.Access && !signature)
    return holder.getAccessToken().pipe(
      first(),
      map((awsToken) => ({ awsToken })),
    );
  return requireTradingToken();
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
  const headers: Record<string, string> = { 'Content-Type': 'application/json', ...options.headers };
  const isPost = method === 'POST';
  const text = typeof data === 'object' ? JSON.stringify(data) : data;
  const body = isPost ? text : undefined;
  const params = withCommonParams(url, isPost || typeof data !== 'object' ? {} : data, needCommonParams);
  const address = escaped(httpClient.getUri({ url, params }));

  if (authType !== AuthType.None)
    headers.Authorization = (needBearer ? 'Bearer ' : '') + tokenTextOf(authType, token);
  return { request: { method, address, body, headers }, params };
};

/** Signs the request with the user's secret. The means to sign are loaded with the first request that needs them. */
const signForUser = async (request: PreparedRequest, secret: string): Promise<PreparedRequest> => {
  const { hmac } = await import('../crypto/hmac');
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
    map((sign) => ({ ...request, headers: { ...request.headers, 'X-Signature': sign } })),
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

const request = <Data>(method: Method, options: RequestOptions): Observable<Data> => {
  const bodies = attachRiskControlInfo(method, options).pipe(
    switchMap((asked) =>
      getRequiredTokenInfo(asked).pipe(
        switchMap((token) => {
          const { request: prepared, params } = prepare(method, asked, token);
          const secret = secretOf(asked.authType ?? AuthType.None, token);
          const signed = asked.signature ? from(signForUser(prepared, secret)) : of(prepared);
          return asked.needRiskSignature
            ? signed.pipe(switchMap((ready) => signForEnvironment(ready, asked.url, params)))
            : signed;
        }),
      ),
    ),
    switchMap((prepared) => processRespFirst(sendPrepared(prepared))),
  );
  const reply =
    options.needProcessResp === false ? (bodies as Observable<Data>) : resolveResponse<Data>(bodies);
  return reportRequestDuration(method, options.url, reply);
};

/**
 * The road of every request to the exchange. Each function gives a cold stream: it sends when it is subscribed, gives
 * the reply's data once, or ends with one error record.
 */
export const Network = {
  get: <Data>(options: RequestOptions) => request<Data>('GET', options),
  post: <Data>(options: RequestOptions) => request<Data>('POST', options),
  delete$: <Data>(options: RequestOptions) => request<Data>('DELETE', options),
  /** A static JSON file, as it is. */
  getCDN: <File>(url: string) =>
    request<File>('GET', { url, needCommonParams: false, needProcessResp: false }),
};
