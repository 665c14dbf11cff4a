import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/**
 * What the phone last answered; nothing until it has. It is asked anew when an input or the trigger changes, and an
 * earlier question no longer counts then. A failure leaves the answer as it was.
 *
 * Servers are asked with `useQuery`. It would be wrong here: each view must see the phone as it is now, and a prompt for
 * a face or a finger must never come again by itself.
 */
export const useDeviceQuery = <Answer>(
  ask: (known: Answer | undefined) => Observable<Answer>,
  input?: unknown,
  trigger?: unknown,
): Answer | undefined => {
  const [answer, setAnswer] = useState<Answer>();
  const start = useEffectEvent((..._changed: unknown[]) =>
    ask(answer).subscribe({ next: setAnswer, error: () => {} }),
  );
  useEffect(() => {
    const asking = start(input, trigger);
    return () => asking.unsubscribe();
  }, [input, trigger]);
  return answer;
};
