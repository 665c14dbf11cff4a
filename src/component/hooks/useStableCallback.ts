import { useCallback, useLayoutEffect, useRef } from 'react';

/** The same function at each drawing, which does what the last one said: views that get it need not be drawn for its sake. */
export const useStableCallback = <Given extends unknown[], Result>(act: (...given: Given) => Result) => {
  const latest = useRef(act);
  useLayoutEffect(() => {
    latest.current = act;
  });
  return useCallback((...given: Given) => latest.current(...given), []);
};
