import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/**
 * Latest value of a stream. Subscribes only while active; otherwise, and after an error, the last value stays. Undefined until the
 * stream for the current key has emitted. The key must identify the stream: `openStream` is only called again when it changes.
 */
export const useLatestValue = <T>(
  key: string,
  isActive: boolean,
  openStream: () => Observable<T>,
): T | undefined => {
  const [latest, setLatest] = useState<{ key: string; value: T }>();
  const subscribeWithKey = useEffectEvent((subscribedKey: string) =>
    openStream().subscribe({
      next: (value) =>
        setLatest((last) =>
          last?.key === subscribedKey && last.value === value ? last : { key: subscribedKey, value },
        ),
      error: () => {},
    }),
  );
  useEffect(() => {
    if (!isActive) return undefined;
    const subscription = subscribeWithKey(key);
    return () => subscription.unsubscribe();
  }, [key, isActive]);
  return latest?.key === key ? latest.value : undefined;
};
