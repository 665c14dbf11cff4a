import { throwError } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord, toText } from '@/network/values';
import { HttpError } from '@/platform/connection/httpClient';
import type { ErrorRecord } from './ErrorRecord';

/** The errors that the request layer raises itself. */
export enum TradeHttpErrorCode {
  TradeUnAuthorized = -10001,
  tokenUnAuthorized = -10002,
}

const generateError = (code?: number | string, message?: string, data?: unknown): ErrorRecord => ({
  code: code ?? -1,
  message: message ?? 'unknown_error_message',
  data: data ?? {},
});

/** Our own codes are words, those of servers numbers, however they are written. */
const toCode = (code: unknown): number | string => {
  if (typeof code === 'string' && code) return /^-?\d+$/.test(code) ? Number(code) : code;
  return typeof code === 'number' ? code : -1;
};

interface Reply {
  status: number;
  headers: Record<string, string>;
  data: unknown;
}

const pauseOf = ({ headers }: Reply): Pick<ErrorRecord, 'retryAfter'> => {
  const seconds = Number(headers['retry-after']);
  return seconds > 0 ? { retryAfter: seconds * 1000 } : {};
};

/** A page of some firewall, or a reply that was cut, is no message; what it held may be secret. */
const isMessage = (text: string) => text !== '' && !/^\s*[<{["]/.test(text);

/** Refusals that services number like failures of their own, or by their older numbers. */
const refusals = new Set<unknown>([
  50001300, 50020299, 50321498, -2010, -2011, -2020, -2022, -3002, -3004, -3006, -20002, -30002, -30003,
  -30004,
]);
/** Codes of eight digits begin with a status: one of 4… refuses what was asked, unless it took too long. */
const saysNo = (code: unknown) => refusals.has(code) || /^4(?!08)\d{6,7}$/.test(String(code));

/** Somebody on the way has stopped waiting: the service may have acted all the same. */
const gaveUp = new Set([408, 499]);
/** Any other status of 4… says that nothing was done, whoever has answered: a service, its gateway or a firewall. */
export const saysNothingDone = (status: number): boolean =>
  status >= 400 && status < 500 && !gaveUp.has(status);

const fromReply = (reply: Reply, ownMessage?: string): ErrorRecord | undefined => {
  const { status, data } = reply;
  if (typeof data === 'string')
    return {
      ...generateError(status, isMessage(data) ? data : ownMessage),
      ...(!saysNothingDone(status) && { isUnknown: true }),
      ...pauseOf(reply),
    };
  if (!isRecord(data)) return undefined;
  // The server's own envelope goes on as it is. What has no code comes from a gateway: its status says what is wrong.
  const code = toCode(data.code ?? status);
  const message = data.message ?? ownMessage;
  // With a code that says no, the service has not acted, whatever its gateway makes of that.
  const isUnknown = (status >= 500 || gaveUp.has(status)) && !saysNo(code);
  return { ...data, code, message, ...(isUnknown && { isUnknown }), ...pauseOf(reply) } as ErrorRecord;
};

const isReply = (error: unknown): error is Reply =>
  isRecord(error) && 'data' in error && 'status' in error && 'headers' in error;

const unknownError = (message: string): ErrorRecord => ({ ...generateError(-1, message), isUnknown: true });

const normalise = (error: unknown): ErrorRecord => {
  if (error === undefined || error === null) return unknownError('null error');
  const known =
    error instanceof HttpError
      ? error.response && fromReply(error.response, error.message)
      : isReply(error) && fromReply(error);
  if (known) return known;
  if (!isRecord(error)) return unknownError(typeof error === 'string' ? error : toText(error));
  const { code, message, msg, data } = error;
  const text = [message, msg].find((value) => typeof value === 'string' && value !== '');
  const isNo = !(error instanceof HttpError) && code !== undefined && error.isUnknown !== true;
  return {
    ...generateError(
      toCode(code),
      typeof text === 'string' ? text : toText(error),
      data ?? { isAxiosError: error instanceof HttpError },
    ),
    ...(!isNo && { isUnknown: true }),
  };
};

export const ErrorGenerate = {
  generateError,
  /** Any thrown value as an error record, in the user's language where its code has a text. */
  formatterError: (error: unknown): ErrorRecord =>
    getTradeDependencyInstance().localizeError(normalise(error)),
  /** The same for a question. A gateway or firewall that turned it away has told nothing: the answer stays unknown. */
  formatterUnanswered: (error: unknown): ErrorRecord => {
    const record = ErrorGenerate.formatterError(error);
    const { status = 0, data } = (error instanceof HttpError && error.response) || {};
    return status === 429 || record.code === 403 || typeof data === 'string'
      ? { ...record, isUnknown: true }
      : record;
  },
};

/** For failures before a change is sent, such as a lost answer to a question: the change itself has surely done nothing. */
export const failUnsent = (error: unknown) =>
  throwError(() => {
    const record = error instanceof Error ? ErrorGenerate.formatterError(error) : error;
    return isRecord(record) && record.isUnknown ? { ...record, isUnknown: false } : record;
  });
