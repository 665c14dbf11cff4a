import { isMotionReduced } from '@/platform/device/reducedMotion.web';
import { canScroll } from './browserScroll';

// A finger moves every row that is cut off. Browsers leave a plain mouse without a way there, so here it drags them, too.

/** How far a press may slip and still be one. */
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

/** The rows that stop at each of their pages, with what their own style says of that. */
const paged = new WeakMap<HTMLElement, string>();

/**
 * The row that is moved from here. Fields keep their mouse, so does a text that is there to be copied, and whatever keeps
 * fingers from scrolling sideways, as charts do: it follows them itself.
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
    // Who goes up or down selects a text.
    if (!buttons || Math.abs(y) > Math.abs(x)) {
      held = undefined;
      return;
    }
    held.isMoving = true;
    // It would go from page to page.
    Object.assign(row.style, { scrollSnapType: 'none', userSelect: 'none' });
    getSelection()?.removeAllRanges();
  }
  row.scrollLeft = left - x;
};

const middleOf = (view: Element) => {
  const { left, width } = view.getBoundingClientRect();
  return left + width / 2;
};

/** Leads a row on to the page that it was pushed to. */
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
  // Stopping at pages again before it is there, it would jump.
  else row.addEventListener('scrollend', rest, { once: true });
  row.scrollBy({ left: next - middle, behavior: isMotionReduced ? 'auto' : 'smooth' });
};

/** Browsers press what the mouse is let go above. */
const ignore = (event: Event) => {
  event.stopPropagation();
  event.preventDefault();
};

const letGo = ({ clientX }: PointerEvent) => {
  if (held?.isMoving) {
    const { row, x } = held;
    row.style.removeProperty('user-select');
    // The last step of the mouse ends with the next frame.
    if (paged.has(row)) requestAnimationFrame(() => goToPage(row, clientX - x));
    window.addEventListener('click', ignore, true);
    setTimeout(() => window.removeEventListener('click', ignore, true));
  }
  held = undefined;
};

if (globalThis.window) {
  window.addEventListener('pointerdown', hold, true);
  window.addEventListener('pointermove', move, true);
  window.addEventListener('pointerup', letGo, true);
  window.addEventListener('pointercancel', letGo, true);
  // Links and pictures would be carried away.
  window.addEventListener('dragstart', (event) => held && event.preventDefault(), true);
}
