import { isMotionReduced } from '@/platform/device/reducedMotion.web';
import { canScroll } from './browserScroll';

// Lets users scroll horizontal rows by dragging them with the mouse, as many mice have no horizontal wheel.

/** Pixels that the mouse may move during a click. */
const clickTolerance = 5;

/** Milliseconds after which a smooth scroll has ended, for browsers that don't report it. */
const maxScrollDuration = 1000;

interface Drag {
  row: HTMLElement;
  /** Start position of the mouse. */
  x: number;
  y: number;
  /** Initial scroll position of the row. */
  left: number;
  isMoving: boolean;
}
let drag: Drag | undefined;

/**
 * Rows with scroll snapping, and their original `scrollSnapType`. Stored at the first drag only: the next one can start while
 * snapping is still turned off.
 */
const snappingRows = new WeakMap<HTMLElement, string>();

/** Finds the row to scroll. Undefined in text fields, selectable texts and views with their own gestures, such as charts. */
const rowAt = (view: Element | null): HTMLElement | undefined => {
  if (!view || view.matches('input, textarea')) return undefined;
  const { touchAction, userSelect } = getComputedStyle(view);
  if (/none|pan-y/.test(touchAction) || userSelect === 'text') return undefined;
  return view instanceof HTMLElement && canScroll(view, 'sideways') ? view : rowAt(view.parentElement);
};

const startDrag = ({ pointerType, button, target, clientX: x, clientY: y }: PointerEvent) => {
  const row = pointerType === 'mouse' && button === 0 && target instanceof Element && rowAt(target);
  if (!row) {
    drag = undefined;
    return;
  }
  if (!snappingRows.has(row) && !/^(none)?$/.test(getComputedStyle(row).scrollSnapType))
    snappingRows.set(row, row.style.scrollSnapType);
  drag = { row, x, y, left: row.scrollLeft, isMoving: false };
};

const move = ({ clientX, clientY, buttons }: PointerEvent) => {
  if (!drag) return;
  const { row, left } = drag;
  const [x, y] = [clientX - drag.x, clientY - drag.y];
  if (!drag.isMoving) {
    if (Math.hypot(x, y) < clickTolerance) return;
    // If the button isn't pressed any more, the user released it outside the window. Vertical drags select text.
    if (!buttons || Math.abs(y) > Math.abs(x)) {
      drag = undefined;
      return;
    }
    drag.isMoving = true;
    // Snapping would make the row jump during the drag.
    Object.assign(row.style, { scrollSnapType: 'none', userSelect: 'none' });
    getSelection()?.removeAllRanges();
  }
  row.scrollLeft = left - x;
};

const centerOf = (view: Element) => {
  const { left, width } = view.getBoundingClientRect();
  return left + width / 2;
};

/** Replaces scroll snapping at the end of a drag: scrolls to the next page in the direction of the drag. */
const goToPage = (row: HTMLElement, dragDistance: number) => {
  const middle = centerOf(row);
  // Selects the page whose centre is closest to a point 30% of the row's width further on, so that a short drag is enough.
  const aim = middle - Math.sign(dragDistance) * row.clientWidth * 0.3;
  const distanceToTarget = (place: number) => Math.abs(place - aim);
  const pages = Array.from(row.firstElementChild?.children ?? [], centerOf);
  const [next = middle] = pages.toSorted((one, other) => distanceToTarget(one) - distanceToTarget(other));
  const restoreSnapping = () => {
    // A new drag restores it at its own end.
    if (drag?.row !== row || !drag.isMoving) row.style.scrollSnapType = snappingRows.get(row) ?? '';
  };
  if (Math.abs(next - middle) < 1) restoreSnapping();
  // Enabling snapping earlier would make the row jump.
  else if ('onscrollend' in window) row.addEventListener('scrollend', restoreSnapping, { once: true });
  else setTimeout(restoreSnapping, maxScrollDuration);
  row.scrollBy({ left: next - middle, behavior: isMotionReduced ? 'auto' : 'smooth' });
};

/** Ignores the click that browsers trigger at the end of a drag. */
const ignoreClick = (event: Event) => {
  event.stopPropagation();
  event.preventDefault();
};

const endDrag = ({ clientX }: PointerEvent) => {
  if (drag?.isMoving) {
    const { row, x } = drag;
    row.style.removeProperty('user-select');
    // Wait until the last scroll position is applied.
    if (snappingRows.has(row)) requestAnimationFrame(() => goToPage(row, clientX - x));
    window.addEventListener('click', ignoreClick, true);
    setTimeout(() => window.removeEventListener('click', ignoreClick, true));
  }
  drag = undefined;
};

if (globalThis.window) {
  window.addEventListener('pointerdown', startDrag, true);
  window.addEventListener('pointermove', move, true);
  window.addEventListener('pointerup', endDrag, true);
  window.addEventListener('pointercancel', endDrag, true);
  // Prevents browsers from dragging links and images.
  window.addEventListener('dragstart', (event) => drag && event.preventDefault(), true);
}
