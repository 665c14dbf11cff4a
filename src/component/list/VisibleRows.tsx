import { type ReactNode, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useInterval } from '@/component/hooks/timing';
import { measureInApp } from '@/platform/page/measureInApp';
import { StableRows } from './StableRows';

/** Rows are rendered in blocks of this size. */
const blockSize = 10;
/** Assumed height of a block before it is rendered. */
const defaultHeight = 800;
/** Milliseconds between checks of the visible range. */
const checkInterval = 150;

interface Props<Row> {
  rows: readonly Row[];
  /** Called repeatedly while the last row is near the screen or visible. */
  onEndNear: () => void;
  /** Returns a row with a `key`. */
  children: (row: Row) => ReactNode;
}

/** Rows of a long list within a scrolling page. Rows far from the screen are replaced by empty space. */
export const VisibleRows = <Row,>({ rows, onEndNear, children }: Props<Row>) => {
  const list = useRef<View>(null);
  /** Measured heights of blocks, by the index of their first row. */
  const [heights, setHeights] = useState<ReadonlyMap<number, number>>(new Map());
  const screenHeight = useWindowDimensions().height;
  /** Indexes of rows; `end` is the first one that isn't rendered. */
  const [renderedRange, setRenderedRange] = useState({ first: 0, end: 2 * blockSize });
  const blockStarts = Array.from(
    { length: Math.ceil(rows.length / blockSize) },
    (_, block) => block * blockSize,
  );
  const heightOf = (start: number) => heights.get(start) ?? defaultHeight;
  const updateRange = () =>
    measureInApp(list.current, (_left, top) => {
      let bottom = top;
      // Blocks on the screen, and within one screen above and below it.
      const nearBlocks = blockStarts.filter((start) => {
        const blockTop = bottom;
        bottom += heightOf(start);
        return bottom > -screenHeight && blockTop < 2 * screenHeight;
      });
      const [first = 0, last = 0] = [nearBlocks[0], nearBlocks.at(-1)];
      const end = last + blockSize;
      setRenderedRange((before) => (before.first === first && before.end === end ? before : { first, end }));
      if (bottom < 2 * screenHeight) onEndNear();
    });
  useInterval(updateRange, usePageActive() ? checkInterval : undefined);
  const measure = (start: number, height: number) => {
    if (heights.get(start) !== height) setHeights((known) => new Map(known).set(start, height));
  };
  return (
    <View ref={list}>
      {blockStarts.map((start) =>
        start >= renderedRange.first && start < renderedRange.end ? (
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
