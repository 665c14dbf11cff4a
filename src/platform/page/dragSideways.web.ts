import { isMotionReduced } from '@/platform/device/reducedMotion.web';
import { canScroll } from './browserScroll';

// Fingers can scroll every row that is cut off, but a mouse without a horizontal wheel can't. Here, it drags them.

/** Pixels that the mouse may move during a click. */
const slip = 5;

interface Held {
  row: HTMLElement;
  /** Where it was pressed. */
  x: number;
  y: number;
  /** Where the row stood then. */
  left: number;
  isMoving: boolean;
}
let held: Held | undefined;

/** Rows that snap to their pages, with their own `scrollSnapType`. */
const paged = new WeakMap<HTMLElement, string>();

/**
 * The row that a drag from `view` moves. None in fields, in selectable texts, and in views with gestures of their own, like
 * charts.
 */
const rowAt = (view: Element | null): HTMLElement | undefined => {
  if (!view || view.matches('input, textarea')) return undefined;
  const { touchAction, userSelect } = getComputedStyle(view);
  if (/none|pan-y/.test(touchAction) || userSelect === 'text') return undefined;
  return view instanceof HTMLElement && canScroll(view, 'sideways') ? view : rowAt(view.parentElement);
};

const hold = ({ pointerType, button, target, clientX: x, clientY: y }: PointerEvent) => {
  const row = pointerType === 'mouse' && button === 0 && target instanceof Element && rowAt(target);
  if (!row) {
    held = undefined;
    return;
  }
  if (!paged.has(row) && !/^(none)?$/.test(getComputedStyle(row).scrollSnapType))
    paged.set(row, row.style.scrollSnapType);
  held = { row, x, y, left: row.scrollLeft, isMoving: false };
};

const move = ({ clientX, clientY, buttons }: PointerEvent) => {
  if (!held) return;
  const { row, left } = held;
  const [x, y] = [clientX - held.x, clientY - held.y];
  if (!held.isMoving) {
    if (Math.hypot(x, y) < slip) return;
    // A vertical drag selects text.
    if (!buttons || Math.abs(y) > Math.abs(x)) {
      held = undefined;
      return;
    }
    held.isMoving = true;
    // Snapping would jump from page to page during the drag.
    Object.assign(row.style, { scrollSnapType: 'none', userSelect: 'none' });
    getSelection()?.removeAllRanges();
  }
  row.scrollLeft = left - x;
};

const middleOf = (view: Element) => {
  const { left, width } = view.getBoundingClientRect();
  return left + width / 2;
};

/** Scrolls a row to the next page in the direction of the drag. */
const goToPage = (row: HTMLElement, push: number) => {
  const middle = middleOf(row);
  const aim = middle - Math.sign(push) * row.clientWidth * 0.3;
  const farness = (place: number) => Math.abs(place - aim);
  const pages = Array.from(row.firstElementChild?.children ?? [], middleOf);
  const [next = middle] = pages.toSorted((one, other) => farness(one) - farness(other));
  const rest = () => {
    if (held?.row !== row) row.style.scrollSnapType = paged.get(row) ?? '';
  };
  if (Math.abs(next - middle) < 1) rest();
  // If it snapped earlier, it would jump.
  else row.addEventListener('scrollend', rest, { once: true });
  row.scrollBy({ left: next - middle, behavior: isMotionReduced ? 'auto' : 'smooth' });
};

/** Browsers click the view on which the button is released. */
const ignore = (event: Event) => {
  event.stopPropagation();
  event.preventDefault();
};

const letGo = ({ clientX }: PointerEvent) => {
  if (held?.isMoving) {
    const { row, x } = held;
    row.style.removeProperty('user-select');
    // By the next frame, the last move is applied.
    if (paged.has(row)) requestAnimationFrame(() => goToPage(row, clientX - x));
    window.addEventListener('click', ignore, true);
    setTimeout(() => window.removeEventListener('click', ignore, true));
  }
  held = undefined;
};

/** A fast drag would also switch the tab around the row. Comes after `pointermove` of the same step. */
const keepFromPages = (event: Event) => {
  if (held?.isMoving) event.stopPropagation();
};

if (globalThis.window) {
  window.addEventListener('pointerdown', hold, true);
  window.addEventListener('pointermove', move, true);
  window.addEventListener('mousemove', keepFromPages, true);
  window.addEventListener('pointerup', letGo, true);
  window.addEventListener('pointercancel', letGo, true);
  // The browser would drag links and pictures.
  window.addEventListener('dragstart', (event) => held && event.preventDefault(), true);
}
