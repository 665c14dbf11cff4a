/*
 * Shows a remembered set of rows while a press holds them, and the current set otherwise. Rows
 * receive `hold` through their context; calling it stores the time, and each new time restarts the
 * timer. Once `quiet` has passed without another call, rendering adopts the current children.
 */
import {
  Children,
  isValidElement,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { View } from 'react-native';
import { quiet, type SteadyRow, SteadyRowContext } from '../button/meantPress';

interface RowProps extends Pick<SteadyRow, 'hold'> {
  index: number;
  isGone: boolean;
  children: ReactNode;
}

const Row = ({ index, isGone, hold, children }: RowProps) => {
  // No row has index -1, so mounting counts as a move too and sets the time.
  const place = useRef({ index: -1, since: 0 });
  const row = useMemo(() => ({ place, hold }), [hold]);
  useLayoutEffect(() => {
    if (place.current.index !== index) place.current = { index, since: performance.now() };
  }, [index]);
  return (
    <View pointerEvents={isGone ? 'none' : 'auto'}>
      <SteadyRowContext value={row}>{children}</SteadyRowContext>
    </View>
  );
};

const keyOf = (row: ReactNode) => (isValidElement(row) ? row.key : null);

/**
 * Rows that don't slide under the finger that changes them: what has gone stays for a moment, so that the next press meets
 * the row that it was meant for.
 */
export const SteadyRows = ({ children }: { children: ReactNode }) => {
  const [stood, setStood] = useState(children);
  const [heldAt, setHeldAt] = useState<number>();
  const [hold] = useState(() => () => setHeldAt(performance.now()));
  useEffect(() => {
    if (heldAt === undefined) return undefined;
    const timer = setTimeout(() => setHeldAt(undefined), quiet);
    return () => clearTimeout(timer);
  }, [heldAt]);
  // Setting state while rendering makes React render again at once, before outdated rows reach the
  // screen.
  if (heldAt === undefined && stood !== children) setStood(children);
  // Held rows are looked up here by key: those still present show their latest content, the others
  // count as gone.
  const fresh = new Map(Children.toArray(children).map((row) => [keyOf(row), row]));
  return Children.toArray(stood).map((row, index) => {
    const key = keyOf(row);
    return (
      <Row key={key} index={index} isGone={!fresh.has(key)} hold={hold}>
        {fresh.get(key) ?? row}
      </Row>
    );
  });
};
