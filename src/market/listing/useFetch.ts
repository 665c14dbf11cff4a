import { useEffect, useEffectEvent, useRef } from 'react';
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
