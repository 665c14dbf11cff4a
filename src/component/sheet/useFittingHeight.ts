import { useEffect, useState } from 'react';
import { Keyboard, useWindowDimensions } from 'react-native';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { Constants } from '@/platform/build/constants';
import type { SnapPoint } from './appSheet';
import { sheetHandleHeight } from './sheetParts';

/** Minimum height of a sheet in pixels, without the system bar. */
const minHeight = 258;

/** Height of a sheet: that of its content, between a minimum and 90% of the screen. */
const fitSheetHeight = (content: number, screenHeight: number): number => {
  const limited = Math.min(Math.ceil(content), 0.9 * screenHeight);
  return Math.max(limited, minHeight + Constants.safeBottom);
};

const toPixels = (point: SnapPoint, screenHeight: number) =>
  typeof point === 'number' ? point : ((screenHeight - Constants.safeTop) * Number.parseFloat(point)) / 100;

/** Milliseconds without a layout event before the height is updated: one layout, or an animation, emits many. */
const debounceTime = 30;

/** Stands for the height of content that scrolls by itself, such as a long list. It has no height of its own to measure. */
const scrollsByItself = 0;

/**
 * Measures the content of a sheet. `setHeight` is the setter of a React state, which is undefined until the content has loaded, and
 * can be `scrollsByItself`.
 */
const createMeter = (setHeight: (update: (current?: number) => number | undefined) => void) => {
  /**
   * Heights of the sheet's body, of its scroll view (`FittingScroll`), and of the scrolled content. `content` is 0 for sheets
   * without this scroll view, whose content scrolls by itself.
   */
  const sizes = { body: 0, scroll: 0, content: 0 };
  let loaderCount = 0;
  let isStopped = false;
  /** The content has taken too long: the sheet opens while it is still loading. */
  let isLate = false;
  /** Id of the pending animation frame, or 0. */
  let frame = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => {
    if (frame) cancelAnimationFrame(frame);
    frame = 0;
    clearTimeout(timer);
  };
  const measure = () => {
    if (isStopped || sizes.body === 0) return;
    const surroundingHeight = sizes.body - sizes.scroll + sheetHandleHeight;
    const measured = sizes.content === 0 ? scrollsByItself : surroundingHeight + sizes.content;
    setHeight((current) => {
      const isLoading = loaderCount > 0;
      if (current === undefined) return isLoading && !isLate ? undefined : measured;
      // The content loads again.
      if (isLoading) return current;
      // While the user types, the sheet doesn't shrink, even if a search has few results.
      if (measured < current && Keyboard.isVisible()) return current;
      return Math.abs(measured - current) < 2 ? current : measured;
    });
  };
  const schedule = () => {
    cancel();
    // New content has its layout by the next frame.
    frame = requestAnimationFrame(() => {
      frame = 0;
      timer = setTimeout(measure, debounceTime);
    });
  };
  return {
    report: (changed: Partial<typeof sizes>) => {
      Object.assign(sizes, changed);
      schedule();
    },
    /** For `LoadingContext`: called when a loading indicator appears. Returns a function for when it disappears. */
    startLoading: () => {
      loaderCount += 1;
      return () => {
        loaderCount -= 1;
        schedule();
      };
    },
    stopWaiting: () => {
      isLate = true;
      measure();
    },
    stop: () => {
      isStopped = true;
      cancel();
    },
  };
};

export type SheetMeter = ReturnType<typeof createMeter>;

/**
 * Calculates the height of a sheet from its content. The sheet reports the sizes of its parts, and its loading indicators, to the
 * returned `meter`. `height` is undefined until the content has loaded, or has taken too long. Content that scrolls by itself has
 * no height to measure, so its sheet gets the `scrollingHeight`. `isLeaving`: the sheet is closing.
 */
export const useFittingHeight = (isLeaving: boolean, scrollingHeight: SnapPoint = '85%') => {
  const screenHeight = useWindowDimensions().height;
  const [contentHeight, setContentHeight] = useState<number>();
  const [meter] = useState(() => createMeter(setContentHeight));
  const { isLate } = useLoadTimeout();
  useEffect(() => {
    if (isLate) meter.stopWaiting();
  }, [isLate, meter]);
  // A new height would interrupt the closing animation.
  useEffect(() => {
    if (isLeaving) meter.stop();
    return meter.stop;
  }, [isLeaving, meter]);

  const maxHeight = fitSheetHeight(Infinity, screenHeight);
  if (contentHeight === undefined) return { meter, height: undefined, maxHeight };
  const height =
    contentHeight === scrollsByItself
      ? toPixels(scrollingHeight, screenHeight)
      : fitSheetHeight(contentHeight, screenHeight);
  return { meter, height, maxHeight };
};
