import { useEffect, useState } from 'react';

const patience = 8000;

const waitFor = (tell: (isLate: boolean) => void) => {
  const timer = setTimeout(() => tell(true), patience);
  return () => clearTimeout(timer);
};

/** Whether what a view waits for should have been there by now. */
export const useIsLate = (): boolean => {
  const [isLate, setLate] = useState(false);
  useEffect(() => waitFor(setLate), []);
  return isLate;
};
