import { isMotionReduced } from '@/platform/device/reducedMotion.web';
import { canScroll } from './browserScroll';
import { focusable } from './scrollStops.web';

// In wide windows, the app is a centred column with its own scrolling pages. Browsers would ignore the wheel outside of that
// column and over fixed headers and tabs, and scroll keys until a page is clicked.

/** Pixels per line, for mice that report lines. */
const lineHeight = 40;

/** Whether the view scrolls vertically. Also true at its end, as `canScroll` ignores the current position. */
const isScrollable = (view: Element) => view.clientHeight > 0 && canScroll(view, 'down');

const scrollableAround = (start: Element | null) => {
  let view = start;
  while (view && !isScrollable(view)) view = view.parentElement;
  return view;
};

/** The visible page or sheet, found at the centre of the app. */
const scrolledPage = () => {
  const { left, width, top, height } = document.body.getBoundingClientRect();
  return scrollableAround(document.elementFromPoint(left + width / 2, top + height / 2));
};

const handleWheel = ({ target, deltaY, deltaMode, ctrlKey, defaultPrevented }: WheelEvent) => {
  // Ctrl and wheel zoom.
  if (ctrlKey || defaultPrevented || !(target instanceof Element) || scrollableAround(target)) return;
  const page = scrolledPage();
  // `deltaMode`: 0 for pixels, 1 for lines, 2 for pages.
  const unit = [1, lineHeight, page?.clientHeight ?? 0][deltaMode] ?? 1;
  page?.scrollBy({ top: deltaY * unit });
};

/** Pixels to scroll for a key. Undefined for others. */
const distanceOf = ({ key, shiftKey }: KeyboardEvent, { clientHeight, scrollHeight }: Element) => {
  const step = clientHeight * 0.9;
  const distances: Partial<Record<string, number>> = {
    PageDown: step,
    PageUp: -step,
    ' ': shiftKey ? -step : step,
    End: scrollHeight,
    Home: -scrollHeight,
    ArrowDown: lineHeight,
    ArrowUp: -lineHeight,
  };
  return distances[key];
};

const handleKey = (event: KeyboardEvent) => {
  if (event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
  const { activeElement } = document;
  // The focused element handles its own keys.
  if (activeElement?.matches(focusable) || scrollableAround(activeElement)) return;
  const page = scrolledPage();
  const top = page ? distanceOf(event, page) : undefined;
  if (!top) return;
  event.preventDefault();
  page?.scrollBy({ top, behavior: isMotionReduced ? 'auto' : 'smooth' });
};

globalThis.window?.addEventListener('wheel', handleWheel, { passive: true });
globalThis.window?.addEventListener('keydown', handleKey);
