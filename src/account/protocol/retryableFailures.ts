import { isRecord } from '@/network/values';

// The first three codes are those that `postStep` assigns to requests without a valid response.

export const timeoutCode = -99998;
/** A rate limit or firewall has rejected the request. */
export const blockedCode = -99999;
export const invalidResponseCode = -99900;

/** The account service's codes for rejected input, such as a wrong verification code. */
const retryableCodes = new Set([
  '-4209',
  '-4210',
  '-5203',
  '-109903',
  '-4212',
  '-102000',
  '-100501',
  '-100508',
  '-100511',
  '-101012',
  '-101033',
  '-100011',
  '-101601',
]);

/** Whether the user may repeat a rejected step. */
export const isRetryableFailure = (code: unknown): boolean => retryableCodes.has(String(code));

/** Whether a request timed out. The server may still be processing it. "ECONNABORTED" is the code of other services' requests. */
export const isRequestTimeout = (error: unknown): boolean =>
  isRecord(error) && (error.code === timeoutCode || error.code === 'ECONNABORTED');

const blockedCodes = new Set<unknown>([blockedCode, 403, 429]);
/** Rejected by a rate limit or firewall before it reached the service, so the request can be sent again. */
export const isRateLimited = (error: unknown): error is { code: number; message: string } =>
  isRecord(error) && blockedCodes.has(error.code);

/**
 * The request or its response was lost, for example after a timeout, so the outcome is unknown. In errors of other services, the
 * network layer marks this with `isUnknown`.
 */
export const isLostRequest = (error: unknown): error is { code: number; message: string } =>
  isRecord(error) &&
  (error.isUnknown === true || error.code === invalidResponseCode || error.code === timeoutCode);
