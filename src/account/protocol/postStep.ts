import { firstValueFrom, type Observable } from 'rxjs';
import { toNumberOrNaN } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { isRejectedStatus } from '@/network/request/isOutcomeUnknown';
import { hosts } from '@/network/request/requests';
import { signatureHeader, SignUtils } from '@/network/request/SignUtils';
import { isRecord, toText } from '@/network/values';
import { HttpError, type HttpRequest, httpClient } from '@/platform/connection/httpClient';
import { HMAccountConfig } from './HMAccountConfig';
import { blockedCode, invalidResponseCode, timeoutCode } from './retryableFailures';
import type { SessionAnswer } from './SessionStep';

/** A request to the account service without a valid response. */
class CustomAPIError extends Error {
  override name = 'CustomAPIError';
  constructor(
    /** `timeoutCode`, `blockedCode`, `invalidResponseCode`, or the HTTP status of a rejection. */
    readonly code: number,
    message: string,
    /** HTTP status. Undefined without a response. */
    readonly status?: number,
  ) {
    super(message);
  }
}

/** Response of the account service to what the app has sent, such as a password or a code. */
export interface StepResponse extends Record<string, unknown> {
  /** 0 after a success. */
  code: number;
  message: string;
  /** After a timeout, the request was sent again, and the service has rejected that. But it may have accepted the first one. */
  isUnknown?: boolean;
}

const isSigner = (value: unknown): value is (text: string) => Observable<string> =>
  typeof value === 'function';

const hasTimedOut = (error: unknown) => error instanceof Error && error.message.startsWith('timeout of ');

/**
 * For responses that aren't valid, and for failed connections. `details`: the response or the reason. Objects in it are cut off, as
 * a truncated response may contain part of a token.
 */
const noValidResponseError = (details: string) =>
  new CustomAPIError(invalidResponseCode, `unexpected response: ${details.replace(/[{[].*/s, '…')}`);

/** Returns the service's own error if the response contains one. Throws otherwise. */
const readErrorBody = (error: unknown): unknown => {
  const { message } = error instanceof Error ? error : new Error(String(error));
  const response = error instanceof HttpError ? error.response : undefined;
  if (!response) {
    if (hasTimedOut(error)) throw new CustomAPIError(timeoutCode, message);
    // The connection has failed.
    throw noValidResponseError(message);
  }
  const { status, data } = response;
  if (status === 403 || status === 429) throw new CustomAPIError(blockedCode, 'too many requests', status);
  const isRejected = isRejectedStatus(status);
  // The service describes its own errors by a code in the body. Other rejections come from a gateway or firewall before it.
  const hasServiceError = isRecord(data) && !Number.isNaN(toNumberOrNaN(data.code));
  if (isRejected && hasServiceError) return data;
  throw new CustomAPIError(
    isRejected ? status : invalidResponseCode,
    `status:${status} statusText: message:${message}`,
    status,
  );
};

const send = (request: HttpRequest) =>
  httpClient.request(request).then((response) => response.data, readErrorBody);

/**
 * Retries once after a timeout. The first request may have succeeded all the same, even if the retry fails. So if the service
 * rejects the retry, its response is marked `isUnknown`, and if there is no valid response, the timeout is thrown. `url` is only
 * for the log.
 */
const sendWithRetry = async (request: HttpRequest, url: string): Promise<unknown> => {
  try {
    return await send(request);
  } catch (error) {
    if (!(error instanceof CustomAPIError) || error.code !== timeoutCode) throw error;
    HMAccountConfig.log(`timeout try again: ${url}`);
    const responseBody = await send(request).catch(() => {
      // Throws the timeout. The error of the retry, such as a rate limit, would look as if nothing had been changed.
      throw error;
    });
    return isRecord(responseBody) && toNumberOrNaN(responseBody.code) !== 0
      ? { ...responseBody, isUnknown: true }
      : responseBody;
  }
};

/**
 * Sends one answer of a session with the account service, such as a password or a code. `apiRequest` runs the session. Never log
 * the content.
 *
 * `calcEnvSign` isn't sent: it is a function that signs the request with the app's secret. Without it, there is no signature.
 */
export const postStep = async (
  url: string,
  { calcEnvSign, ...body }: SessionAnswer,
  accessToken?: string,
): Promise<StepResponse> => {
  const { commonParam } = hosts();
  const fullUrl = httpClient.getUri({ url, params: { ts: now(), ...commonParam } });
  const data = JSON.stringify(body);
  const headers: Record<string, string> = { 'Content-Type': 'application/json' };
  if (accessToken) headers.Authorization = `Bearer ${accessToken}`;
  if (isSigner(calcEnvSign)) {
    const signature$ = SignUtils.signRequest({ url: fullUrl, method: 'POST', body: data, calcEnvSign });
    Object.assign(headers, signatureHeader(await firstValueFrom(signature$)));
  }
  const request: HttpRequest = { method: 'POST', url: fullUrl, data, headers };
  const responseBody = await sendWithRetry(request, url);
  const code = isRecord(responseBody) ? toNumberOrNaN(responseBody.code) : Number.NaN;
  if (!isRecord(responseBody) || Number.isNaN(code))
    throw noValidResponseError(typeof responseBody === 'string' ? responseBody : toText(responseBody));
  return { ...responseBody, code, message: String(responseBody.message ?? '') };
};
