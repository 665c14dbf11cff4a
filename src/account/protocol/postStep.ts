import { firstValueFrom, type Observable } from 'rxjs';
import { toNumberOrNaN } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { isRejectedStatus } from '@/network/request/errors';
import { hosts } from '@/network/request/requests';
import { signatureHeader, SignUtils } from '@/network/request/SignUtils';
import { isRecord, toText } from '@/network/values';
import { HttpError, type HttpRequest, httpClient } from '@/platform/connection/httpClient';
import { HMAccountConfig } from './HMAccountConfig';
import type { SessionAnswer } from './SessionStep';

/** A request to the account service without a valid response. */
class CustomAPIError extends Error {
  override name = 'CustomAPIError';
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}

export interface StepReply extends Record<string, unknown> {
  code: number;
  message: string;
}

const isSigner = (value: unknown): value is (text: string) => Observable<string> =>
  typeof value === 'function';

const isTimeOut = (error: unknown) => error instanceof Error && error.message.startsWith('timeout of ');

/** Cuts off objects, as a truncated response may contain part of a token. */
const unexpected = (text: string) =>
  new CustomAPIError(-99900, `unexpected response: ${text.replace(/[{[].*/s, '…')}`);

/** Returns the service's own error if the response contains one. Throws otherwise. */
const bodyOfFailure = (error: unknown): unknown => {
  const { message } = error instanceof Error ? error : new Error(String(error));
  const response = error instanceof HttpError ? error.response : undefined;
  if (!response) throw isTimeOut(error) ? new CustomAPIError(-99998, message) : unexpected(message);
  const { status, data } = response;
  if (status === 403 || status === 429) throw new CustomAPIError(-99999, 'too many requests');
  const isRejected = isRejectedStatus(status);
  if (isRejected && isRecord(data) && !Number.isNaN(toNumberOrNaN(data.code))) return data;
  throw new CustomAPIError(isRejected ? status : -99900, `status:${status} statusText: message:${message}`);
};

const send = (request: HttpRequest) =>
  httpClient.request(request).then((response) => response.data, bodyOfFailure);

/**
 * Retries once after a timeout. If the retry is rejected, the first request may have succeeded: the error is then marked
 * `isUnknown`.
 */
const sendTwice = async (request: HttpRequest, url: string): Promise<unknown> => {
  try {
    return await send(request);
  } catch (error) {
    if (!(error instanceof CustomAPIError) || error.code !== -99998) throw error;
    HMAccountConfig.log(`timeout try again: ${url}`);
    const reply = await send(request);
    return isRecord(reply) && toNumberOrNaN(reply.code) !== 0 ? { ...reply, isUnknown: true } : reply;
  }
};

/** Sends one answer to the account service, signed if the answer includes `calcEnvSign`. Never log its content. */
export const postStep = async (
  url: string,
  { calcEnvSign, ...body }: SessionAnswer,
  accessToken?: string,
): Promise<StepReply> => {
  const { commonParam } = hosts();
  const address = httpClient.getUri({ url, params: { ts: now(), ...commonParam } });
  const data = JSON.stringify(body);
  const headers: Record<string, string> = { 'Content-Type': 'application/json' };
  if (accessToken) headers.Authorization = `Bearer ${accessToken}`;
  if (isSigner(calcEnvSign)) {
    const signing = SignUtils.signRequest({ url: address, payload: 'POST', body: data, calcEnvSign });
    Object.assign(headers, signatureHeader(await firstValueFrom(signing)));
  }
  const request: HttpRequest = { method: 'POST', url: address, data, headers };
  const reply = await sendTwice(request, url);
  const code = isRecord(reply) ? toNumberOrNaN(reply.code) : Number.NaN;
  if (!isRecord(reply) || Number.isNaN(code))
    throw unexpected(typeof reply === 'string' ? reply : toText(reply));
  return { ...reply, code, message: String(reply.message ?? '') };
};
