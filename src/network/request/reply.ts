import { catchError, map, type Observable, retry, throwError, timer } from 'rxjs';
import { isRecord, toText } from '@/network/values';
import { HttpError, type HttpReply } from '@/platform/connection/httpClient';
import type { ErrorRecord } from './ErrorRecord';
import { ErrorGenerate } from './errors';

const resends = 3;
const resendDelay = 300;

/** Some servers write their codes as texts. */
const isFine = (code: unknown) => code === 0 || code === '0';

/** The body of a reply without a code, or with code 0; any other reply is thrown. */
export const checkReply = (response: HttpReply): unknown => {
  const { data: body } = response;
  if (isRecord(body) && body.code !== undefined && !isFine(body.code)) throw response;
  return body;
};

/** A reply with a code other than 0 is a failure; every failure ends as an error record. */
export const acceptReply = <Body = unknown>(
  reply: Observable<HttpReply>,
  convert: (body: unknown) => Body = (body) => body as Body,
  toRecord: (error: unknown) => ErrorRecord = ErrorGenerate.formatterError,
): Observable<Body> =>
  reply.pipe(
    map((response) => convert(checkReply(response))),
    catchError((error: unknown) => throwError(() => toRecord(error))),
  );

/** The same for a question: when it timed out it is sent again, up to three times. */
export const processRespFirst = <Body = unknown>(
  reply: Observable<HttpReply>,
  convert?: (body: unknown) => Body,
): Observable<Body> =>
  acceptReply(
    reply.pipe(
      retry({
        count: resends,
        delay: (error) =>
          error instanceof HttpError && error.code === 'ECONNABORTED'
            ? timer(resendDelay)
            : throwError(() => error),
      }),
    ),
    convert,
    ErrorGenerate.formatterUnanswered,
  );

/** The error for a reply that is empty, or that was cut or replaced on its way. It doesn't quote the reply, which may be secret. */
export const malformedReplyError = (body: unknown): ErrorRecord => {
  const told = body ? undefined : body;
  const message = `formatter code message error: \n${toText(told)}`;
  return { ...ErrorGenerate.generateError(3841, message, told), isUnknown: true };
};

const unwrap = (body: unknown): unknown => {
  if (!isRecord(body)) throw malformedReplyError(body);
  const { code, status, data } = body;
  const verdict = code ?? status;
  if (verdict !== undefined && !isFine(verdict)) throw { ...body, code: verdict };
  return isFine(verdict) ? data : (data ?? body);
};

/** Takes the data out of the envelope in which it came. */
export const resolveResponse = (bodies: Observable<unknown>): Observable<unknown> => bodies.pipe(map(unwrap));
