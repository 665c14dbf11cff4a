// Spare: no page reads stored values in this way currently.

import { useEffect, useRef, useState } from 'react';
import { observableStore } from '@/network/store/observableStore';

interface ConfigOptions<T> {
  /** Returned if the key was never written. */
  defaultValue?: T;
  /** Returned until the key has been read. */
  initValue?: T;
  /** Reads the stored value again each time this becomes true. */
  isFocused?: boolean;
}

/** A stored value that a view can show and change. */
export const useConfig = <T>(key: string, options: ConfigOptions<T> = {}) => {
  const { defaultValue, initValue, isFocused = true } = options;
  const [value, setShown] = useState(initValue);
  const [refreshCount, setRefreshCount] = useState(0);
  const writes = useRef(0);

  useEffect(() => {
    // `refreshCount` is never negative. It is only read here so that `refresh` runs this effect again.
    if (!isFocused || refreshCount < 0) return undefined;
    const writesBefore = writes.current;
    const reading = observableStore.getObject<{ value?: T }>(key).subscribe((stored) => {
      // A value that was written meanwhile is newer than the one that was read.
      if (writes.current === writesBefore) setShown(stored ? stored.value : defaultValue);
    });
    return () => reading.unsubscribe();
  }, [key, defaultValue, isFocused, refreshCount]);

  const setValue = (next: T | undefined) => {
    writes.current += 1;
    setShown(next);
    if (next === undefined) observableStore.removeItem(key);
    else observableStore.set(key, JSON.stringify({ value: next }));
  };
  return { value, setValue, refresh: () => setRefreshCount((count) => count + 1) };
};
