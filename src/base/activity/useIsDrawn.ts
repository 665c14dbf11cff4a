import { useEffect, useState } from 'react';

/** Whether the view stands on the screen: what can wait begins then, so that it does not hold up the view itself. */
export const useIsDrawn = (): boolean => {
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setDrawn(true));
    return () => clearTimeout(timer);
  }, []);
  return isDrawn;
};
