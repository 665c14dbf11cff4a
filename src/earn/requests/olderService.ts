import { catchError, throwError } from 'rxjs';
import { type Fields, given, hosts, question, sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { codeOf } from '@/network/request/codeOf';
import { isRecord } from '@/network/values';

export const bothTokens = { authType: AuthType.AccessAndSpot };

/** How many records a page has, unless told otherwise. */
export const pageSize = 20;

/** The service has given up waiting for its own parts: they may have acted. */
const timedOut = '50401800';
const orUnknown = (error: unknown) =>
  throwError(() => (isRecord(error) && codeOf(error) === timedOut ? { ...error, isUnknown: true } : error));

/** A service on a host of the older earn products. All its requests go by the tokens of the signed-in user. */
export const earnService = (name: string, host: 'FM_HOST' | 'FMHost' | 'FMHostV2' = 'FM_HOST') => {
  const url = (path: string) => `${hosts()[host]}/${name}/${path}`;
  return {
    ask: (path: string, query: Fields = {}) => question(url(path), given(query), bothTokens),
    send: (path: string, body: Fields, once?: string) =>
      sendChange(url(path), body, { ...bothTokens, once }).pipe(catchError(orUnknown)),
  };
};
