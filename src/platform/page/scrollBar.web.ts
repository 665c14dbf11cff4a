import { canScroll } from './browserScroll';

/** Milliseconds before the bar disappears. */
const hideDelay = 1000;
/** Minimum length of the bar in pixels. */
const minLength = 32;
/** Pixels between the bar and the ends of the view. */
const gap = 2;

const isScrollable = (view: Element) =>
  view.clientHeight > 0 && canScroll(view, 'down') && getComputedStyle(view).scrollbarWidth !== 'none';

const findScrollable = (target: EventTarget | null) => {
  let view = target instanceof Element ? target : null;
  while (view && !isScrollable(view)) view = view.parentElement;
  return view;
};

/** Length of the bar, in proportion to the visible part of the content. Also the maximum offsets of the bar and the view. */
const measure = ({ clientHeight, scrollHeight }: Element) => {
  const length = Math.max(minLength, clientHeight ** 2 / scrollHeight);
  return { length, barRange: clientHeight - length - 2 * gap, scrollRange: scrollHeight - clientHeight };
};

/**
 * Desktop scroll bars reduce the width of views by up to 15 pixels. `index.html` hides them, and this draws a single bar above
 * the view under the pointer, which can be dragged. Its style is in `index.html`, too.
 */
const createScrollBar = () => {
  const bar = document.createElement('div');
  bar.id = 'bar';
  bar.ariaHidden = 'true';
  let view: Element | null = null;
  let hideTimer: ReturnType<typeof setTimeout> | undefined;
  /** Start of a drag: position of the pointer and of the view. */
  let drag: { y: number; top: number } | undefined;

  const hideSoon = () => {
    clearTimeout(hideTimer);
    hideTimer = setTimeout(() => bar.classList.remove('shown'), hideDelay);
  };
  const show = (next: Element) => {
    view = next;
    const { length, barRange, scrollRange } = measure(next);
    const { top, left, right } = next.getBoundingClientRect();
    const width = bar.offsetWidth;
    const isRightToLeft = getComputedStyle(next).direction === 'rtl';
    bar.style.height = `${length}px`;
    const y = top + gap + (barRange * next.scrollTop) / scrollRange;
    // Unlike `left` and `top`, this doesn't trigger a new layout with each frame.
    bar.style.translate = `${isRightToLeft ? left : right - width}px ${y}px`;
    bar.classList.add('shown');
    if (!drag) hideSoon();
  };

  const updateView = ({ target }: Event) => {
    if (drag || target === bar) return;
    const next = findScrollable(target);
    if (next) show(next);
    // A sheet may have opened above the view.
    else bar.classList.remove('shown');
  };
  document.addEventListener('pointerover', updateView, { passive: true });
  document.addEventListener(
    'scroll',
    ({ target }) => {
      if (!(target instanceof Element)) return;
      // Wait until the list has read its layout, which would otherwise be calculated twice.
      requestAnimationFrame(() => {
        if (drag ? target === view : isScrollable(target)) show(target);
      });
    },
    { capture: true, passive: true },
  );

  bar.addEventListener('pointerenter', () => clearTimeout(hideTimer));
  bar.addEventListener('pointerleave', hideSoon);
  bar.addEventListener('pointerdown', (event) => {
    // Keeps the keyboard focus.
    event.preventDefault();
    bar.setPointerCapture(event.pointerId);
    drag = { y: event.clientY, top: view?.scrollTop ?? 0 };
  });
  bar.addEventListener('pointermove', ({ clientY }) => {
    if (!drag || !view) return;
    const { barRange, scrollRange } = measure(view);
    view.scrollTop = drag.top + ((clientY - drag.y) * scrollRange) / barRange;
  });
  bar.addEventListener('lostpointercapture', () => {
    drag = undefined;
    hideSoon();
  });
  document.body.append(bar);
};

// Only where `index.html` hides the native scroll bars: on devices with a mouse, in browsers that support this selector.
const isNeeded = () => matchMedia('(hover: hover)').matches && CSS.supports('selector(::-webkit-scrollbar)');
if (isNeeded()) createScrollBar();
