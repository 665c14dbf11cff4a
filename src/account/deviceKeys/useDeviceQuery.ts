import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/**
 * Returns the device's latest response, undefined before the first. Repeats the query when `input` or `trigger` changes, and
 * cancels the previous one. Errors leave the value unchanged. For servers use `useQuery`; its caching and retries would show
 * outdated device states here, and repeat biometric prompts.
 */
export const useDeviceQuery = <Answer>(
  ask: (previous: Answer | undefined) => Observable<Answer>,
  input?: unknown,
  trigger?: unknown,
): Answer | undefined => {
  const [answer, setAnswer] = useState<Answer>();
  const start = useEffectEvent((..._changed: unknown[]) =>
    ask(answer).subscribe({ next: setAnswer, error: () => {} }),
  );
  useEffect(() => {
    const subscription = start(input, trigger);
    return () => subscription.unsubscribe();
  }, [input, trigger]);
  return answer;
};
