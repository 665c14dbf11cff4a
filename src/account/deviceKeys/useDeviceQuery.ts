import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/**
 * Queries the device, and again when `input` or `trigger` changes. Returns the latest result, undefined before the first. Errors
 * leave it unchanged.
 *
 * `useQuery` is for servers: its caching would show outdated device states, and its retries would repeat biometric prompts.
 */
export const useDeviceQuery = <Result>(
  query: (previous: Result | undefined) => Observable<Result>,
  input?: unknown,
  trigger?: unknown,
): Result | undefined => {
  const [result, setResult] = useState<Result>();
  const startQuery = useEffectEvent((..._dependencies: unknown[]) =>
    query(result).subscribe({ next: setResult, error: () => {} }),
  );
  useEffect(() => {
    const subscription = startQuery(input, trigger);
    return () => subscription.unsubscribe();
  }, [input, trigger]);
  return result;
};
