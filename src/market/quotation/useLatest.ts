import { useEffect, useEffectEvent, useState } from 'react';
import type { Observable } from 'rxjs';

/** The latest value of a stream, followed while active; nothing until the first one that belongs to the key. */
export const useLatest = <T>(key: string, isActive: boolean, open: () => Observable<T>): T | undefined => {
  const [latest, setLatest] = useState<{ key: string; value: T }>();
  const follow = useEffectEvent((followed: string) =>
    open().subscribe({
      next: (value) =>
        setLatest((last) =>
          last?.key === followed && last.value === value ? last : { key: followed, value },
        ),
      error: () => {},
    }),
  );
  useEffect(() => {
    if (!isActive) return undefined;
    const subscription = follow(key);
    return () => subscription.unsubscribe();
  }, [key, isActive]);
  return latest?.key === key ? latest.value : undefined;
};
