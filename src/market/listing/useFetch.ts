import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

interface Fetched<T> {
  loading: boolean;
  data?: T;
}

const fetchTo = <T>(
  answer: Observable<T>,
  update: (change: (last: Fetched<T>) => Fetched<T>) => void,
): (() => void) => {
  const end = () => update((last) => ({ ...last, loading: false }));
  update((last) => ({ ...last, loading: true }));
  const fetching = answer.subscribe({
    next: (data) => update(() => ({ loading: false, data })),
    // What is known stays.
    error: end,
  });
  return () => {
    fetching.unsubscribe();
    end();
  };
};

/** Asks once when enabled, and again whenever that or the key changes. What was asked before is cancelled. */
export const useFetch = <T>(
  request: () => Observable<T>,
  enabled = true,
  refreshKey?: unknown,
): Fetched<T> => {
  const [fetched, update] = useState<Fetched<T>>({ loading: false });
  const start = useEffectEvent((_key: unknown) => fetchTo(request(), update));
  useEffect(() => (enabled ? start(refreshKey) : undefined), [enabled, refreshKey]);
  return fetched;
};
