import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/**
 * Returns the device's latest result, undefined before the first. Repeats the query when `input` or `trigger` changes, which have
 * the same effect, and cancels the previous one. Errors leave the value unchanged. For servers use `useQuery`; its caching and
 * retries would show outdated device states here, and repeat biometric prompts.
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
