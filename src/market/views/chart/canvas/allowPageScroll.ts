import { canScroll } from '@/platform/page/browserScroll';

/** Milliseconds. After a longer touch, movements select candles instead of scrolling. */
export const longTap = 240;

/** Whether the element is within a page or view that scrolls vertically. */
const isInLongPage = ({ parentElement: page }: Element): boolean =>
  page !== null && (canScroll(page, 'down') || isInLongPage(page));

/**
 * The chart library handles all touches and wheel events. This leaves vertical ones to the page, so that it scrolls; horizontal
 * ones still move the candles, and the wheel zooms with Ctrl.
 */
export const allowPageScroll = (host: HTMLElement) => {
  let start: { x: number; y: number; time: number } | undefined;
  /** Decided by the first movement of each touch. */
  let isPageScroll: boolean | undefined;
  // Capturing listeners can stop events before they reach the library.
  const listenerOptions = { capture: true, passive: true };
  host.addEventListener(
    'touchstart',
    ({ touches, timeStamp }) => {
      const [finger] = touches;
      isPageScroll = undefined;
      start =
        finger && touches.length === 1
          ? { x: finger.clientX, y: finger.clientY, time: timeStamp }
          : undefined;
    },
    listenerOptions,
  );
  host.addEventListener(
    'touchmove',
    (event) => {
      const [finger] = event.touches;
      if (!start || !finger) return;
      const [x, y] = [Math.abs(finger.clientX - start.x), Math.abs(finger.clientY - start.y)];
      isPageScroll ??= y > x && event.timeStamp - start.time < longTap;
      if (isPageScroll) event.stopPropagation();
    },
    listenerOptions,
  );
  host.addEventListener(
    'wheel',
    (event) => {
      const isChartEvent = event.ctrlKey || Math.abs(event.deltaX) > Math.abs(event.deltaY);
      if (!isChartEvent && isInLongPage(host)) event.stopPropagation();
    },
    listenerOptions,
  );
  const [chartElement] = host.children;
  if (!(chartElement instanceof HTMLElement)) return;
  chartElement.style.touchAction = 'pan-y';
  // Overrides a style of the library that prevents scrolling the page.
  chartElement.style.overscrollBehavior = 'auto';
};
