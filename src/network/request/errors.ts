import { throwError } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord, toText } from '@/network/values';
import { HttpError } from '@/platform/connection/httpClient';
import type { ErrorRecord } from './ErrorRecord';
import { isOutcomeUnknown } from './isOutcomeUnknown';

/** Errors raised by the network layer itself. */
export enum TradeHttpErrorCode {
  /** The trading token is missing. */
  TradeUnAuthorized = -10001,
  /** The access token is missing. */
  tokenUnAuthorized = -10002,
}

// Converts all errors of requests to error records: `normalise` reads the server's response if there is one, or else the thrown
// value. The field `isUnknown` of a record is true if the server may have processed the request despite the error: after a change,
// such as an order, the app then has to find out whether it succeeded.

const generateError = (code?: number | string, message?: string, data?: unknown): ErrorRecord => ({
  code: code ?? -1,
  message: message ?? 'unknown_error_message',
  data: data ?? {},
});

/** Codes of the app are words, those of servers are numbers, sometimes sent as texts. */
const toCode = (code: unknown): number | string => {
  if (typeof code === 'string' && code) return /^-?\d+$/.test(code) ? Number(code) : code;
  return typeof code === 'number' ? code : -1;
};

interface Reply {
  status: number;
  headers: Record<string, string>;
  data: unknown;
}

/** Milliseconds to wait before the next request, if the server asks for a pause. */
const pauseOf = ({ headers }: Reply): Pick<ErrorRecord, 'retryAfter'> => {
  const seconds = Number(headers['retry-after']);
  return seconds > 0 ? { retryAfter: seconds * 1000 } : {};
};

/** Excludes HTML pages of firewalls, which start with "<", and incomplete JSON, which may contain secrets. */
const isMessage = (text: string) => text !== '' && !/^\s*[<{["]/.test(text);

/** Undefined if the response is neither a text nor an object. `ownMessage` is used if it contains no message. */
const fromReply = (reply: Reply, ownMessage?: string): ErrorRecord | undefined => {
  const { status, data } = reply;
  if (typeof data === 'string')
    return {
      ...generateError(status, isMessage(data) ? data : ownMessage),
      ...(isOutcomeUnknown(reply, status) && { isUnknown: true }),
      ...pauseOf(reply),
    };
  if (!isRecord(data)) return undefined;
  // Responses without a code come from a gateway: use its HTTP status.
  const code = toCode(data.code ?? status);
  const message = data.message ?? ownMessage;
  return {
    ...data,
    code,
    message,
    ...(isOutcomeUnknown(reply, code) && { isUnknown: true }),
    ...pauseOf(reply),
  } as ErrorRecord;
};

/** Responses that contain an error code are thrown as they are: see `requireSuccessfulReply`. */
const isReply = (error: unknown): error is Reply =>
  isRecord(error) && 'data' in error && 'status' in error && 'headers' in error;

const unknownError = (message: string): ErrorRecord => ({ ...generateError(-1, message), isUnknown: true });

/** The error that a response describes. Undefined if there is no response, or it isn't readable. */
const errorInReply = (error: unknown): ErrorRecord | undefined => {
  if (error instanceof HttpError) return error.response && fromReply(error.response, error.message);
  return isReply(error) ? fromReply(error) : undefined;
};

/** Converts any thrown value to an error record. Its message isn't translated yet. */
const normalise = (error: unknown): ErrorRecord => {
  if (error === undefined || error === null) return unknownError('null error');
  const described = errorInReply(error);
  if (described) return described;
  if (!isRecord(error)) return unknownError(typeof error === 'string' ? error : toText(error));
  const { code, message, msg, data } = error;
  const text = [message, msg].find((value) => typeof value === 'string' && value !== '');
  // Errors of the app itself, and records that were converted before, have a code, and `isUnknown` if it applies.
  const isConvertedOrOwn = !(error instanceof HttpError) && code !== undefined;
  // Other errors, such as a lost connection, don't show whether the server has processed the request.
  const isUnknown = isConvertedOrOwn ? error.isUnknown === true : true;
  return {
    ...generateError(
      toCode(code),
      typeof text === 'string' ? text : toText(error),
      // Marks errors of the HTTP client, whichever library it uses.
      data ?? { isAxiosError: error instanceof HttpError },
    ),
    ...(isUnknown && { isUnknown }),
  };
};

export const ErrorGenerate = {
  generateError,
  /** Converts any thrown value to an error record, with a message in the user's language if its code has one. */
  formatterError: (error: unknown): ErrorRecord =>
    getTradeDependencyInstance().localizeError(normalise(error)),
  /**
   * Same as `formatterError`, for queries. A service can reject them because a record doesn't exist. A rejection by a gateway or
   * firewall doesn't prove that, so it is marked as unknown.
   */
  formatterQueryError: (error: unknown): ErrorRecord => {
    const record = ErrorGenerate.formatterError(error);
    const response = error instanceof HttpError ? error.response : undefined;
    const isRateLimited = response?.status === 429;
    // Firewalls block requests with status 403. Other statuses, such as 404, can come from the service itself.
    const isBlocked = record.code === 403;
    // Services respond with objects, gateways and firewalls often with a text.
    const isText = typeof response?.data === 'string';
    return isRateLimited || isBlocked || isText ? { ...record, isUnknown: true } : record;
  },
};

/** Marks errors that occurred before a change was sent as certain: nothing was changed. */
export const failBeforeSending = (error: unknown) =>
  throwError(() => {
    const record = error instanceof Error ? ErrorGenerate.formatterError(error) : error;
    return isRecord(record) && record.isUnknown ? { ...record, isUnknown: false } : record;
  });
