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
import { quiet, type SteadyRow, SteadyRowContext } from '@/component/button/guardedPress';

interface RowProps extends Pick<SteadyRow, 'hold'> {
  index: number;
  isGone: boolean;
  children: ReactNode;
}

const Row = ({ index, isGone, hold, children }: RowProps) => {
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

/** The rows by their keys. Where several have the same one, or none, their place among these tells them apart. */
const byKey = (rows: ReactNode) => {
  const known = new Map<string, ReactNode>();
  for (const row of Children.toArray(rows)) {
    const own = isValidElement(row) ? String(row.key) : '';
    let key = own;
    for (let place = 1; known.has(key); place += 1) key = `${own} ${place}`;
    known.set(key, row);
  }
  return known;
};

/**
 * Rows that don't slide under the finger that changes them: what has gone stays for a moment, so that the next press meets
 * the row that it was meant for.
 */
export const StableRows = ({ children }: { children: ReactNode }) => {
  const drawn = useRef(children);
  useLayoutEffect(() => {
    drawn.current = children;
  }, [children]);
  const [held, setHeld] = useState<{ rows: ReactNode }>();
  const [hold] = useState(() => () => setHeld((last) => ({ rows: last?.rows ?? drawn.current })));
  useEffect(() => {
    if (!held) return undefined;
    const timer = setTimeout(() => setHeld(undefined), quiet);
    return () => clearTimeout(timer);
  }, [held]);
  const fresh = byKey(children);
  return Array.from(held ? byKey(held.rows) : fresh, ([key, row], index) => (
    <Row key={key} index={index} isGone={!fresh.has(key)} hold={hold}>
      {fresh.get(key) ?? row}
    </Row>
  ));
};
