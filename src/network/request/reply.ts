import { catchError, map, type Observable, retry, throwError, timer } from 'rxjs';
import { HttpError, type HttpReply } from '@/platform/httpClient';
import { ErrorGenerate } from './errors';
import { isRecord, toText } from '../values';

const resends = 3;
const resendDelay = 300;

/** The body of a reply without a code, or with code 0; any other reply is thrown. */
export const checkReply = (response: HttpReply): unknown => {
  const { data: body } = response;
  if (isRecord(body) && body.code !== undefined && body.code !== 0) throw response;
  return body;
};

/**
 * Decides whether one request went well. A request that timed out is sent again, up to three times; a reply with a
 * code other than 0 is a failure; every failure ends as an error record.
 */
export const processRespFirst = <Body = unknown>(
  reply: Observable<HttpReply>,
  convert: (body: unknown) => Body = (body) => body as Body,
): Observable<Body> =>
  reply.pipe(
    retry({
      count: resends,
      delay: (error) =>
        error instanceof HttpError && error.code === 'ECONNABORTED'
          ? timer(resendDelay)
          : throwError(() => error),
    }),
    map((response) => convert(checkReply(response))),
    catchError((error: unknown) => throwError(() => ErrorGenerate.formatterError(error))),
  );

/** What a reply ends as that is empty, or that was cut or replaced on its way. */
export const unreadableReply = (body: unknown) =>
  ErrorGenerate.generateError(3841, `formatter code message error: \n${toText(body)}`, body);

const unwrap = (body: unknown): unknown => {
  if (!isRecord(body)) throw unreadableReply(body);
  const { code, status, data } = body;
  const verdict = code ?? status;
  if (verdict !== undefined && verdict !== 0) throw body;
  return verdict === 0 ? data : (data ?? body);
};

/** Takes the data out of the envelope in which it came. */
export const resolveResponse = <Data>(bodies: Observable<unknown>): Observable<Data> =>
  bodies.pipe(map((body) => unwrap(body) as Data));
