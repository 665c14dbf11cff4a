import { isMotionReduced } from '@/platform/device/reducedMotion.web';
import { canScroll } from './browserScroll';
import { focusable } from './scrollStops.web';

// In a wide window, the app is a column in the middle, and its pages are scrolled instead of the document. Browsers would ignore
// the wheel beside that column, and keys that scroll until the user has clicked into a page.

/** Pixels of a line, for mice that count in lines. */
const line = 40;

const isScrollable = (view: Element) => view.clientHeight > 0 && canScroll(view, 'down');

const scrollableAround = (start: Element | null) => {
  let view = start;
  while (view && !isScrollable(view)) view = view.parentElement;
  return view;
};

/** The front page or sheet, looked for in the middle of the app. */
const scrolledPage = () => {
  const { left, width, top, height } = document.body.getBoundingClientRect();
  return scrollableAround(document.elementFromPoint(left + width / 2, top + height / 2));
};

const followWheel = ({ target, deltaY, deltaMode, ctrlKey }: WheelEvent) => {
  // With Ctrl, the wheel zooms.
  if (target !== document.documentElement || ctrlKey) return;
  const page = scrolledPage();
  const unit = [1, line, page?.clientHeight ?? 0][deltaMode] ?? 1;
  page?.scrollBy({ top: deltaY * unit });
};

/** How far a key scrolls, in pixels. Undefined for all other keys. */
const distanceOf = ({ key, shiftKey }: KeyboardEvent, { clientHeight, scrollHeight }: Element) => {
  const step = clientHeight * 0.9;
  const distances: Partial<Record<string, number>> = {
    PageDown: step,
    PageUp: -step,
    ' ': shiftKey ? -step : step,
    End: scrollHeight,
    Home: -scrollHeight,
    ArrowDown: line,
    ArrowUp: -line,
  };
  return distances[key];
};

const followKey = (event: KeyboardEvent) => {
  if (event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
  const { activeElement } = document;
  // What has the focus handles its own keys.
  if (activeElement?.matches(focusable) || scrollableAround(activeElement)) return;
  const page = scrolledPage();
  const top = page ? distanceOf(event, page) : undefined;
  if (!top) return;
  event.preventDefault();
  page?.scrollBy({ top, behavior: isMotionReduced ? 'auto' : 'smooth' });
};

globalThis.window?.addEventListener('wheel', followWheel, { passive: true });
globalThis.window?.addEventListener('keydown', followKey);
