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

/**
 * Height in pixels with which a sheet shows all of its content. Content that `scrolls` by itself, such as a long list, has none.
 */
type NeededHeight = number | 'scrolls';

/** Height after the content of an open sheet has changed. */
const updateHeight = (current: NeededHeight, measured: NeededHeight): NeededHeight => {
  if (current === 'scrolls') return measured;
  const isTyping = Keyboard.isVisible();
  // While the user types, the sheet only grows. It keeps its height if a search has few results or replaces the content by a list.
  if (measured === 'scrolls') return isTyping ? current : measured;
  if (measured < current && isTyping) return current;
  // Ignores rounding differences.
  return Math.abs(measured - current) < 2 ? current : measured;
};

/** Measures the content of a sheet. `setHeight` sets a React state, which is undefined until the content has loaded. */
const createMeter = (setHeight: (update: (current?: NeededHeight) => NeededHeight | undefined) => void) => {
  /**
   * Heights of the sheet's body, of its scroll view (`FittingScroll`), and of the scrolled content. `content` is 0 for sheets
   * without this scroll view, whose content scrolls by itself.
   */
  const sizes = { body: 0, scroll: 0, content: 0 };
  let loaderCount = 0;
  /** The sheet is closing or gone. */
  let isStopped = false;
  /** The content has taken too long: the sheet opens while it is still loading. */
  let isLate = false;
  let frame = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
  const measure = () => {
    if (isStopped || sizes.body === 0) return;
    const surroundingHeight = sizes.body - sizes.scroll + sheetHandleHeight;
    const measured = sizes.content === 0 ? 'scrolls' : surroundingHeight + sizes.content;
    setHeight((current) => {
      const isLoading = loaderCount > 0;
      // The sheet opens with its first height.
      if (current === undefined) return isLoading && !isLate ? undefined : measured;
      // An open sheet keeps its height while its content loads again.
      return isLoading ? current : updateHeight(current, measured);
    });
  };
  const schedule = () => {
    cancel();
    // New content has its layout by the next frame.
    frame = requestAnimationFrame(() => {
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
 * returned `meter`. `height` is undefined until the content has loaded, or has taken too long. If the content scrolls by itself,
 * the sheet gets the `scrollingHeight`.
 */
export const useFittingHeight = (isClosing: boolean, scrollingHeight: SnapPoint = '85%') => {
  const screenHeight = useWindowDimensions().height;
  const [contentHeight, setContentHeight] = useState<NeededHeight>();
  const [meter] = useState(() => createMeter(setContentHeight));
  const { isLate } = useLoadTimeout();
  useEffect(() => {
    if (isLate) meter.stopWaiting();
  }, [isLate, meter]);
  // A new height would interrupt the closing animation.
  useEffect(() => {
    if (isClosing) meter.stop();
    return meter.stop;
  }, [isClosing, meter]);

  const maxHeight = fitSheetHeight(Infinity, screenHeight);
  if (contentHeight === undefined) return { meter, height: undefined, maxHeight };
  const height =
    contentHeight === 'scrolls'
      ? toPixels(scrollingHeight, screenHeight)
      : fitSheetHeight(contentHeight, screenHeight);
  return { meter, height, maxHeight };
};
