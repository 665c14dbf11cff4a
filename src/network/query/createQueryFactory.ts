import { map, type Observable } from 'rxjs';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { type Fields, omitEmptyFields } from '@/network/request/requests';
import type { ServerQuery } from './cache';

/** A query that can also be sent without the cache, by calling its function directly. */
export interface CallableQuery<Answer> extends ServerQuery<Answer> {
  queryFn: () => Observable<Answer>;
}

/** Creates the queries of one service. Path and parameters are the cache key. */
export const createQueryFactory =
  (service: string, send: (path: string, data: Fields) => Observable<unknown>) =>
  <Answer>(path: string, data: Fields, convert: (reply: Data) => Answer): CallableQuery<Answer> => ({
    key: [service, path, data],
    queryFn: () => send(path, omitEmptyFields(data)).pipe(map((reply) => convert(toRecordOrEmpty(reply)))),
  });
