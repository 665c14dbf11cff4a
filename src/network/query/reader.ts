import { map, type Observable } from 'rxjs';
import { type Data, dataOf } from '@/network/answer/fields';
import { type Fields, given } from '@/network/request/ask';
import type { Question } from './cache';

/** What `useQuery` takes; `ask` is also there for an answer that nobody keeps. */
export interface Read<Answer> extends Question<Answer> {
  ask: () => Observable<Answer>;
}

/** Makes the questions of one service. An answer is named by all that it is asked with. */
export const reader =
  (service: string, ask: (path: string, data: Fields) => Observable<unknown>) =>
  <Answer>(path: string, data: Fields, convert: (reply: Data) => Answer): Read<Answer> => ({
    key: [service, path, data],
    ask: () => ask(path, given(data)).pipe(map((reply) => convert(dataOf(reply)))),
  });
