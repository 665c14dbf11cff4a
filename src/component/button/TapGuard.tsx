import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { SteadyRowContext } from './guardedPress';

const hold = () => {};

interface Props {
  /** Another one for each place at which it stands: what has moved must be seen anew. */
  place?: string;
  children: ReactNode;
}

/**
 * For what appears above a page, or moves within it: its buttons take no tap that was aimed before they could be seen. Else a
 * tap on the page's tabs could say yes to a question that has come in their place.
 */
export const TapGuard = ({ place: shownAt = '', children }: Props) => {
  const place = useRef({ shownAt: '', since: -Infinity });
  const row = useMemo(() => ({ place, hold }), []);
  useLayoutEffect(() => {
    if (place.current.since < 0 || place.current.shownAt !== shownAt)
      place.current = { shownAt, since: performance.now() };
  }, [shownAt]);
  return <SteadyRowContext value={row}>{children}</SteadyRowContext>;
};
