import { useEffect, useState } from 'react';

/** Whether what a view waits for should have been there by now, after so many milliseconds, and the way to wait once more. */
export const useLoadTimeout = (waitLimit = 8000) => {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    if (isLate) return;
    const timer = setTimeout(() => setLate(true), waitLimit);
    return () => clearTimeout(timer);
  }, [isLate, waitLimit]);
  return { isLate, restartTimeout: () => setLate(false) };
};
