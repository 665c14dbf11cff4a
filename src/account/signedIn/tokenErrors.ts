import { blockedCode, invalidResponseCode, timeoutCode } from '@/account/protocol/retryableFailures';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { isRecord, toText } from '@/network/values';

export const logTokenError = (error: unknown) => {
  const text = isRecord(error) && !(error instanceof Error) ? toText(error) : String(error);
  getTradeDependencyInstance().log(LogLevel.LEVEL_ERROR, 'account get token', `error. ${text}`);
};

/**
 * The account service has its own codes for requests without a valid response. Returns the code that the network layer uses for the
 * same failure: a name or an HTTP status. Undefined for other errors.
 */
const networkCodeOf = ({ code, status }: Data) => {
  if (code === timeoutCode) return 'ECONNABORTED';
  // Without a status, there was no response, or an unreadable one. Otherwise, the server has reported a failure.
  if (code === invalidResponseCode) return status === undefined ? 'ERR_NETWORK' : 500;
  // 403 or 429, of a firewall or rate limit.
  return code === blockedCode ? status : undefined;
};

/** Converts errors of the account service to network errors, which all callers can handle. */
export const asRequestError = (error: unknown) => {
  const record = toRecordOrEmpty(error);
  const code = networkCodeOf(record);
  return code === undefined ? error : { code, message: String(record.message) };
};
