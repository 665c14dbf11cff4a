import { useEffect, useState } from 'react';

/** Whether what a view waits for should have been there by now, after so many milliseconds, and the way to wait once more. */
export const usePatience = (patience = 8000) => {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    if (isLate) return;
    const timer = setTimeout(() => setLate(true), patience);
    return () => clearTimeout(timer);
  }, [isLate, patience]);
  return { isLate, waitOnceMore: () => setLate(false) };
};
