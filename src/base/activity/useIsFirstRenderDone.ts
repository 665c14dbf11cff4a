import { useEffect, useState } from 'react';

/** False during the first render, then true. Delays less important work until the component is visible. */
export const useIsFirstRenderDone = (): boolean => {
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setDrawn(true));
    return () => clearTimeout(timer);
  }, []);
  return isDrawn;
};
