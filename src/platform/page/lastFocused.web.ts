import './dragSideways.web';
import './groupKeys.web';
import './scrollStops.web';

let last: EventTarget | null = null;

/** The controls that have had the keyboard, the latest one last. */
let places: HTMLElement[] = [];
const most = 20;

const remember = ({ target }: FocusEvent) => {
  last = target;
  // A field would bring up the phone's keys.
  if (target instanceof HTMLElement && !target.matches('input, textarea'))
    places = [...places.filter((place) => place !== target && place.isConnected), target].slice(-most);
};

/** Where the keyboard is, or was last. */
export const lastFocused = () => last;

/** Leads the keyboard to a control; to one that is busy as soon as it can be used. */
export const focusOn = (control: HTMLElement) => {
  last = control;
  control.focus({ preventScroll: true });
};

/** A button is busy from its tap on, and a busy one loses the keyboard. */
const giveBack = (changes: readonly { target: Node }[]) => {
  const isFree = document.activeElement === document.body;
  if (isFree && last instanceof HTMLElement && !last.matches(':disabled'))
    if (changes.some(({ target }) => target === last)) focusOn(last);
};

/** A row that is cancelled, or a notice that is closed, takes its button along: the keyboard goes on from where it came. */
const leadBack = () => {
  if (document.activeElement !== document.body || !(last instanceof Node) || last.isConnected) return;
  const place = places.findLast((each) => each.isConnected && !each.closest('[aria-hidden=true]'));
  if (place) focusOn(place);
};

if (globalThis.document) {
  document.addEventListener('focusin', remember);
  new MutationObserver(leadBack).observe(document, { subtree: true, childList: true });
  new MutationObserver(giveBack).observe(document, { subtree: true, attributeFilter: ['disabled'] });
}
