import { catchError, map, type Observable, retry, throwError, timer } from 'rxjs';
import { isRecord, toText } from '@/network/values';
import { HttpError, type HttpReply } from '@/platform/connection/httpClient';
import type { ErrorRecord } from './ErrorRecord';
import { ErrorGenerate } from './errors';

// Each response, such as `{ status: 200, data: { code: 0, data: … } }`, passes two steps:
//
// 1. `convertReply` returns the body: `{ code: 0, data: … }`. For queries, `processRespFirst` does so, and
//    repeats them after a timeout.
// 2. `resolveResponse` returns the data in the body.
//
// Both fail if the body contains an error code.

const maxRetries = 3;
/** Milliseconds. */
const retryDelay = 300;

/** Some servers send codes as texts. */
const isSuccess = (code: unknown) => code === 0 || code === '0';

/** Returns the body. Throws the response if it contains an error code. */
export const requireSuccessfulReply = (response: HttpReply): unknown => {
  const { data: body } = response;
  if (isRecord(body) && body.code !== undefined && !isSuccess(body.code)) throw response;
  return body;
};

/** Returns the body of the response to a change, which must not be repeated. All errors end as error records. */
export const convertReply = <Body = unknown>(
  reply: Observable<HttpReply>,
  convert: (body: unknown) => Body = (body) => body as Body,
  toRecord: (error: unknown) => ErrorRecord = ErrorGenerate.formatterError,
): Observable<Body> =>
  reply.pipe(
    map((response) => convert(requireSuccessfulReply(response))),
    catchError((error: unknown) => throwError(() => toRecord(error))),
  );

/**
 * Returns the body of the response to a query. Repeats the query up to three times after a timeout, and marks rejections by
 * gateways and firewalls as unknown.
 */
export const processRespFirst = <Body = unknown>(
  reply: Observable<HttpReply>,
  convert?: (body: unknown) => Body,
): Observable<Body> =>
  convertReply(
    reply.pipe(
      retry({
        count: maxRetries,
        delay: (error) => {
          const isTimeout = error instanceof HttpError && error.code === 'ECONNABORTED';
          return isTimeout ? timer(retryDelay) : throwError(() => error);
        },
      }),
    ),
    convert,
    ErrorGenerate.formatterQueryError,
  );

/** The error for empty and incomplete responses, with the code 3841. */
export const malformedReplyError = (body: unknown): ErrorRecord => {
  // Only quotes empty bodies, such as `null` or an empty text. Others may contain secrets.
  const isEmpty = !body;
  const quotedBody = isEmpty ? body : undefined;
  const message = `formatter code message error: \n${toText(quotedBody)}`;
  return { ...ErrorGenerate.generateError(3841, message, quotedBody), isUnknown: true };
};

/** Returns the data in a body. Also rejects error codes in its `status`, which `requireSuccessfulReply` doesn't check. */
const dataInBody = (body: unknown): unknown => {
  if (!isRecord(body)) throw malformedReplyError(body);
  const { code, status, data } = body;
  const verdict = code ?? status;
  if (verdict !== undefined && !isSuccess(verdict)) throw { ...body, code: verdict };
  // Without a code or status, the response may consist of the data itself.
  return isSuccess(verdict) ? data : (data ?? body);
};

/** Returns the data of responses such as `{ code: 0, data }`, and throws those with an error code. */
export const resolveResponse = (bodies: Observable<unknown>): Observable<unknown> =>
  bodies.pipe(map(dataInBody));
