import { useEffect, useState } from 'react';

/** Whether loading takes longer than the given milliseconds, and a function that starts the timeout again after that. */
export const useLoadTimeout = (waitLimit = 8000) => {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    if (isLate) return;
    const timer = setTimeout(() => setLate(true), waitLimit);
    return () => clearTimeout(timer);
  }, [isLate, waitLimit]);
  return { isLate, restartTimeout: () => setLate(false) };
};
