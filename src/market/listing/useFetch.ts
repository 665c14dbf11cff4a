import { useEffect, useEffectEvent, useId, useRef } from 'react';
import type { Observable } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

/** Asks a question when enabled, and again by a new `refreshKey`; what is known stays meanwhile. */
export const useFetched = <Answer>(question: Question<Answer>, enabled = true, refreshKey?: unknown) => {
  const { data, isFetching, refetch } = useQuery({ ...question, enabled });
  const askedBy = useRef(refreshKey);
  const askAgain = useEffectEvent((key: unknown) => {
    if (askedBy.current !== key && enabled) void refetch();
    askedBy.current = key;
  });
  useEffect(() => askAgain(refreshKey), [refreshKey]);
  return { loading: isFetching, data };
};

/** The same for a request without a name. New code names its question and asks `useQuery`. */
export const useFetch = <T>(request: () => Observable<T>, enabled?: boolean, refreshKey?: unknown) =>
  useFetched({ key: ['fetch', useId()], ask: request }, enabled, refreshKey);
