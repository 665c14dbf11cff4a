import { canScroll } from '@/platform/page/browserScroll';

/** A finger that rests longer than this picks a candle, and may then move anywhere. */
export const longTap = 240;

const isInLongPage = ({ parentElement: page }: Element): boolean =>
  page !== null && (canScroll(page, 'down') || isInLongPage(page));

/**
 * The chart takes every finger for itself, and every turn of a wheel. This leaves what goes up or down to the page around
 * it, which scrolls; the others still move the candles. With Ctrl, the wheel zooms.
 */
export const letPageScroll = (host: HTMLElement) => {
  let start: { x: number; y: number; time: number } | undefined;
  let isForPage: boolean | undefined;
  const whileListening = { capture: true, passive: true };
  host.addEventListener(
    'touchstart',
    ({ touches, timeStamp }) => {
      const [finger] = touches;
      isForPage = undefined;
      start =
        finger && touches.length === 1
          ? { x: finger.clientX, y: finger.clientY, time: timeStamp }
          : undefined;
    },
    whileListening,
  );
  host.addEventListener(
    'touchmove',
    (event) => {
      const [finger] = event.touches;
      if (!start || !finger) return;
      const [x, y] = [Math.abs(finger.clientX - start.x), Math.abs(finger.clientY - start.y)];
      isForPage ??= y > x && event.timeStamp - start.time < longTap;
      if (isForPage) event.stopPropagation();
    },
    whileListening,
  );
  host.addEventListener(
    'wheel',
    (event) => {
      const isForChart = event.ctrlKey || Math.abs(event.deltaX) > Math.abs(event.deltaY);
      if (!isForChart && isInLongPage(host)) event.stopPropagation();
    },
    whileListening,
  );
  const [ground] = host.children;
  if (!(ground instanceof HTMLElement)) return;
  ground.style.touchAction = 'pan-y';
  // The chart forbids what it leaves over to go on to the page.
  ground.style.overscrollBehavior = 'auto';
};
