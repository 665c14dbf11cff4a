import { type ReactNode, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useInterval } from '@/component/hooks/timing';
import { placeInWindow } from '@/platform/page/placeInWindow';
import { StableRows } from './StableRows';

/** Rows come and go together. */
const blockSize = 10;
/** Supposed of a block until it has been drawn. */
const usualHeight = 800;
/** Often enough that nobody scrolls past what is drawn beforehand. */
const pace = 150;

interface Props<Row> {
  rows: readonly Row[];
  /** The user comes near to the last row, or is there. */
  onEndNear: () => void;
  children: (row: Row) => ReactNode;
}

/** The rows of a long list that scrolls with the page around it: those far from the screen only keep their place. */
export const RowsInSight = <Row,>({ rows, onEndNear, children }: Props<Row>) => {
  const list = useRef<View>(null);
  const [heights, setHeights] = useState<ReadonlyMap<number, number>>(new Map());
  const screen = useWindowDimensions().height;
  const [drawn, setDrawn] = useState({ first: 0, end: 2 * blockSize });
  const starts = Array.from({ length: Math.ceil(rows.length / blockSize) }, (_, block) => block * blockSize);
  const heightOf = (start: number) => heights.get(start) ?? usualHeight;
  const look = () =>
    placeInWindow(list.current, (_left, top) => {
      let bottom = top;
      const near = starts.filter((start) => {
        const above = bottom;
        bottom += heightOf(start);
        return bottom > -screen && above < 2 * screen;
      });
      const [first = 0, last = 0] = [near[0], near.at(-1)];
      const end = last + blockSize;
      setDrawn((before) => (before.first === first && before.end === end ? before : { first, end }));
      if (bottom < 2 * screen) onEndNear();
    });
  useInterval(look, usePageActive() ? pace : undefined);
  const measure = (start: number, height: number) => {
    if (heights.get(start) !== height) setHeights((known) => new Map(known).set(start, height));
  };
  return (
    <View ref={list}>
      {starts.map((start) =>
        start >= drawn.first && start < drawn.end ? (
          <View key={start} onLayout={({ nativeEvent }) => measure(start, nativeEvent.layout.height)}>
            <StableRows>{rows.slice(start, start + blockSize).map(children)}</StableRows>
          </View>
        ) : (
          <View key={start} style={{ height: heightOf(start) }} />
        ),
      )}
    </View>
  );
};
