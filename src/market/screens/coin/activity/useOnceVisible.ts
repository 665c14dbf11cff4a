import { useEffect, useState } from 'react';
import { LocalStorage } from '@/network/store/LocalStorage';

const shown = 'VISIBLE';
const hidden = 'HIDDEN';

/** Whether something is still to be seen that stays away once it was closed. It starts hidden, so that nothing blinks. */
export const useOnceVisible = (key: string, defaultVisible: boolean) => {
  const [visible, setHeld] = useState(false);
  useEffect(() => {
    if (!key) {
      hide(setHeld);
      return undefined;
    }
    const reading = LocalStorage.get(key, defaultVisible ? shown : hidden).subscribe({
      next: (stored) => setHeld(stored === shown),
      error: () => {},
    });
    return () => reading.unsubscribe();
  }, [key, defaultVisible]);
  const setVisible = (next: boolean) => {
    if (key) LocalStorage.set(key, next ? shown : hidden);
    setHeld(next);
  };
  return { visible, setVisible };
};

const hide = (set: (isVisible: boolean) => void) => set(false);
