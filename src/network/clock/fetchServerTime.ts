import { map, type Observable } from 'rxjs';
import { toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { createRequestConfig } from '@/network/request/createRequestConfig';
import { processRespFirst as convertQueryReply, resolveResponse } from '@/network/request/reply';
import { send } from '@/network/request/send';

/**
 * Requests the server time in milliseconds. Undefined if the response has none. Doesn't use `Network`, which itself calls this
 * function when a token has expired.
 */
export const fetchServerTime = (): Observable<number | undefined> => {
  const url = `${getTradeDependencyInstance().getRunTimeHost().publicApiHost}/timestamp/`;
  const request = { url, ...createRequestConfig(url, { 'Cache-Control': 'no-cache' }) };
  return resolveResponse(convertQueryReply(send(request))).pipe(
    map((answer) => toTimestamp(toRecordOrEmpty(answer).timestamp) || undefined),
  );
};
