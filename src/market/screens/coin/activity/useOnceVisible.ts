import { useEffect, useState } from 'react';
import { of } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';

const visibleValue = 'VISIBLE';
const hiddenValue = 'HIDDEN';

/** Whether something is visible that the user can close for good. `false` without a key, and until the stored value is loaded. */
export const useOnceVisible = (key: string, defaultVisible: boolean) => {
  const [visible, setVisibleState] = useState(false);
  useEffect(() => {
    const storedValue$ = key
      ? LocalStorage.get(key, defaultVisible ? visibleValue : hiddenValue)
      : of(hiddenValue);
    const subscription = storedValue$.subscribe({
      next: (stored) => setVisibleState(stored === visibleValue),
      error: () => {},
    });
    return () => subscription.unsubscribe();
  }, [key, defaultVisible]);
  const setVisible = (next: boolean) => {
    if (key) LocalStorage.set(key, next ? visibleValue : hiddenValue);
    setVisibleState(next);
  };
  return { visible, setVisible };
};
