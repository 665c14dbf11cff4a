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
import { type MovableRow, MovableRowContext, pressBlockDuration } from '@/component/button/guardedPress';

interface RowProps extends Pick<MovableRow, 'hold'> {
  index: number;
  isRemoved: boolean;
  children: ReactNode;
}

const Row = ({ index, isRemoved, hold, children }: RowProps) => {
  // Time of the row's last movement. Its buttons ignore presses right afterwards.
  const lastMove = useRef({ index: -1, since: 0 });
  const row = useMemo(() => ({ lastMove, hold }), [hold]);
  useLayoutEffect(() => {
    if (lastMove.current.index !== index) lastMove.current = { index, since: performance.now() };
  }, [index]);
  return (
    <View pointerEvents={isRemoved ? 'none' : 'auto'}>
      <MovableRowContext value={row}>{children}</MovableRowContext>
    </View>
  );
};

/** Maps the rows by key. Appends an index to duplicate or missing keys. */
const byKey = (rows: ReactNode) => {
  const rowsByKey = new Map<string, ReactNode>();
  for (const row of Children.toArray(rows)) {
    const rowKey = isValidElement(row) ? String(row.key) : '';
    let key = rowKey;
    for (let place = 1; rowsByKey.has(key); place += 1) key = `${rowKey} ${place}`;
    rowsByKey.set(key, row);
  }
  return rowsByKey;
};

/**
 * Keeps rows in place for a moment after one was pressed, so that the next press doesn't hit another row. Removed rows stay
 * visible meanwhile.
 */
export const StableRows = ({ children }: { children: ReactNode }) => {
  const renderedRows = useRef(children);
  useLayoutEffect(() => {
    renderedRows.current = children;
  }, [children]);
  const [frozen, setFrozen] = useState<{ rows: ReactNode }>();
  // Called at each press. The rows stay as they were at the first one, and the new object restarts the timer.
  const [hold] = useState(() => () => setFrozen((last) => ({ rows: last?.rows ?? renderedRows.current })));
  useEffect(() => {
    if (!frozen) return undefined;
    const timer = setTimeout(() => setFrozen(undefined), pressBlockDuration);
    return () => clearTimeout(timer);
  }, [frozen]);
  const currentRows = byKey(children);
  // Frozen rows keep their order, but show their current content.
  return Array.from(frozen ? byKey(frozen.rows) : currentRows, ([key, row], index) => (
    <Row key={key} index={index} isRemoved={!currentRows.has(key)} hold={hold}>
      {currentRows.get(key) ?? row}
    </Row>
  ));
};
