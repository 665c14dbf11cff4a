import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { SteadyRowContext } from './meantPress';

const hold = () => {};

/**
 * For what appears above a page: its buttons take no tap that was aimed before they could be seen. Else a tap on the page's
 * tabs could say yes to a question that has come in their place.
 */
export const FirstSeen = ({ children }: { children: ReactNode }) => {
  const place = useRef({ since: 0 });
  const row = useMemo(() => ({ place, hold }), []);
  useLayoutEffect(() => {
    place.current = { since: performance.now() };
  }, []);
  return <SteadyRowContext value={row}>{children}</SteadyRowContext>;
};
