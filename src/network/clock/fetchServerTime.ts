import { map, type Observable } from 'rxjs';
import { dataOf, timeOf } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { createRequestConfig } from '@/network/request/createRequestConfig';
import { processRespFirst, resolveResponse } from '@/network/request/reply';
import { send } from '@/network/request/send';

/**
 * The exchange's clock at this moment, in milliseconds; nothing when the reply does not tell it. `Network` asks for it
 * when a token has run out, so it is sent without `Network`.
 */
export const fetchServerTime = (): Observable<number | undefined> => {
  const url = `${getTradeDependencyInstance().getRunTimeHost().publicApiHost}/timestamp/`;
  const request = { url, ...createRequestConfig(url, { 'Cache-Control': 'no-cache' }) };
  return resolveResponse(processRespFirst(send(request))).pipe(
    map((answer) => timeOf(dataOf(answer).timestamp) || undefined),
  );
};
