import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { MovableRowContext } from './guardedPress';

const noop = () => {};

interface Props {
  /** Pass a new value when the buttons move, as they need to be protected again. */
  positionKey?: string;
  children: ReactNode;
}

/** Protects buttons that appear or move: they ignore taps for a moment, which may have been aimed at what was there before. */
export const TapGuard = ({ positionKey = '', children }: Props) => {
  // `since` is negative until the buttons are first rendered.
  const lastMove = useRef({ positionKey: '', since: -Infinity });
  // `hold` is only needed by `StableRows`, which keeps its rows in place after a touch.
  const row = useMemo(() => ({ lastMove, hold: noop }), []);
  useLayoutEffect(() => {
    if (lastMove.current.since < 0 || lastMove.current.positionKey !== positionKey)
      lastMove.current = { positionKey, since: performance.now() };
  }, [positionKey]);
  return <MovableRowContext value={row}>{children}</MovableRowContext>;
};
