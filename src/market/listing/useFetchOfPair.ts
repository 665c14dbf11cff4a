import { map, type Observable } from 'rxjs';
import { useFetch } from './useFetch';

/** What a request tells of a pair. The answer for another pair is none. */
export const useFetchOfPair = <T>(
  request: (base: string, quote: string) => Observable<T>,
  base: string,
  quote: string,
  enabled?: boolean,
  refreshKey?: unknown,
): { loading: boolean; data?: T } => {
  const pair = `${base}/${quote}`;
  const { loading, data } = useFetch(
    () => request(base, quote).pipe(map((answer) => ({ pair, answer }))),
    enabled,
    `${pair} ${String(refreshKey)}`,
  );
  return { loading, data: data?.pair === pair ? data.answer : undefined };
};
