import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { StableRowContext } from './guardedPress';

const noop = () => {};

interface Props {
  /** Pass a new value when the position changes, as the buttons need to be protected again. */
  place?: string;
  children: ReactNode;
}

/** Protects buttons that appear or move: they ignore taps for a moment, which may have been aimed at what was there before. */
export const TapGuard = ({ place: positionKey = '', children }: Props) => {
  // `since` is negative until the buttons are first rendered.
  const lastMove = useRef({ positionKey: '', since: -Infinity });
  // `hold` is only needed by `StableRows`, which keeps its rows in place after a touch.
  const row = useMemo(() => ({ place: lastMove, hold: noop }), []);
  useLayoutEffect(() => {
    if (lastMove.current.since < 0 || lastMove.current.positionKey !== positionKey)
      lastMove.current = { positionKey, since: performance.now() };
  }, [positionKey]);
  return <StableRowContext value={row}>{children}</StableRowContext>;
};
