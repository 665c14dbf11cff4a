import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { StableRowContext } from './guardedPress';

const noop = () => {};

interface Props {
  /** Pass a new value when the position changes, as the buttons need to be protected again. */
  place?: string;
  children: ReactNode;
}

/** Protects buttons that appear or move: they ignore taps for a moment, which may have been aimed at what was there before. */
export const TapGuard = ({ place: shownAt = '', children }: Props) => {
  const position = useRef({ shownAt: '', since: -Infinity });
  const row = useMemo(() => ({ place: position, hold: noop }), []);
  useLayoutEffect(() => {
    if (position.current.since < 0 || position.current.shownAt !== shownAt)
      position.current = { shownAt, since: performance.now() };
  }, [shownAt]);
  return <StableRowContext value={row}>{children}</StableRowContext>;
};
