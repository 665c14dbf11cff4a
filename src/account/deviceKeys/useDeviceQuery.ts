import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/**
 * Queries the device, and again when a trigger changes. Returns the latest result, undefined before the first. Errors leave it
 * unchanged.
 *
 * `useQuery` is for servers: its caching would show outdated device states, and its retries would repeat biometric prompts.
 */
export const useDeviceQuery = <Result>(
  query: (previous: Result | undefined) => Observable<Result>,
  trigger?: unknown,
  secondTrigger?: unknown,
): Result | undefined => {
  const [result, setResult] = useState<Result>();
  const startQuery = useEffectEvent((..._dependencies: unknown[]) =>
    query(result).subscribe({ next: setResult, error: () => {} }),
  );
  useEffect(() => {
    const subscription = startQuery(trigger, secondTrigger);
    return () => subscription.unsubscribe();
  }, [trigger, secondTrigger]);
  return result;
};
