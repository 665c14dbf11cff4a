import { canScroll } from './browserScroll';

/** Milliseconds that it stays after the last move. */
const stay = 1000;
const shortest = 32;
const gap = 2;

const isScrolled = (view: Element) =>
  view.clientHeight > 0 && canScroll(view, 'down') && getComputedStyle(view).scrollbarWidth !== 'none';

const scrolledAround = (target: EventTarget | null) => {
  let view = target instanceof Element ? target : null;
  while (view && !isScrolled(view)) view = view.parentElement;
  return view;
};

/** How long the bar is, how far it can go, and how far the view does meanwhile. */
const measure = ({ clientHeight, scrollHeight }: Element) => {
  const length = Math.max(shortest, clientHeight ** 2 / scrollHeight);
  return { length, way: clientHeight - length - 2 * gap, hidden: scrollHeight - clientHeight };
};

/**
 * The bars of many desks take 15 pixels off whatever scrolls. `index.html` hides them there, and one bar lies over what the
 * mouse is on or what has just moved, as on phones. It can be dragged.
 */
const drawBar = () => {
  const bar = document.createElement('div');
  bar.id = 'bar';
  bar.ariaHidden = 'true';
  let view: Element | null = null;
  let hiding: ReturnType<typeof setTimeout> | undefined;
  /** Where the pointer has taken hold of the bar, and how far the view was scrolled then. */
  let held: { y: number; top: number } | undefined;

  const hideSoon = () => {
    clearTimeout(hiding);
    hiding = setTimeout(() => bar.classList.remove('shown'), stay);
  };
  const show = (next: Element) => {
    view = next;
    const { length, way, hidden } = measure(next);
    const { top, left, right } = next.getBoundingClientRect();
    const width = bar.offsetWidth;
    const isTurned = getComputedStyle(next).direction === 'rtl';
    bar.style.height = `${length}px`;
    bar.style.top = `${top + gap + (way * next.scrollTop) / hidden}px`;
    bar.style.left = `${isTurned ? left : right - width}px`;
    bar.classList.add('shown');
    if (!held) hideSoon();
  };

  const follow = ({ target }: Event) => {
    if (held || target === bar) return;
    const next = scrolledAround(target);
    if (next) show(next);
    // A sheet that has come meanwhile lies above what the bar belongs to.
    else bar.classList.remove('shown');
  };
  document.addEventListener('pointerover', follow, { passive: true });
  document.addEventListener(
    'scroll',
    ({ target }) => {
      if (!(target instanceof Element) || !(held ? target === view : isScrolled(target))) return;
      // Once the list itself has looked where it stands: it would have the browser lay out the bar first.
      requestAnimationFrame(() => show(target));
    },
    { capture: true, passive: true },
  );

  bar.addEventListener('pointerenter', () => clearTimeout(hiding));
  bar.addEventListener('pointerleave', hideSoon);
  bar.addEventListener('pointerdown', (event) => {
    // The keyboard stays where it is.
    event.preventDefault();
    bar.setPointerCapture(event.pointerId);
    held = { y: event.clientY, top: view?.scrollTop ?? 0 };
  });
  bar.addEventListener('pointermove', ({ clientY }) => {
    if (!held || !view) return;
    const { way, hidden } = measure(view);
    view.scrollTop = held.top + ((clientY - held.y) * hidden) / way;
  });
  bar.addEventListener('lostpointercapture', () => {
    held = undefined;
    hideSoon();
  });
  document.body.append(bar);
};

// Where there is no mouse, or where bars can't be hidden, they take no room by themselves.
const isNeeded = () => matchMedia('(hover: hover)').matches && CSS.supports('selector(::-webkit-scrollbar)');
if (isNeeded()) drawBar();
