// These modules only need to be loaded, as they add listeners of their own.
import './dragSideways.web';
import './groupKeys.web';
import './scrollStops.web';

let last: EventTarget | null = null;

/** Previously focused controls, latest last. */
let previousControls: HTMLElement[] = [];
const maxStored = 20;

const storeFocus = ({ target }: FocusEvent) => {
  last = target;
  // Skip text fields, as focusing them opens the keyboard on phones.
  if (target instanceof HTMLElement && !target.matches('input, textarea'))
    previousControls = [
      ...previousControls.filter((focusTarget) => focusTarget !== target && focusTarget.isConnected),
      target,
    ].slice(-maxStored);
};

/** The control that has or last had the focus. */
export const lastFocused = () => last;

/** Focuses a control. If it is disabled, `restoreFocus` focuses it once it is enabled. */
export const focusWhenEnabled = (control: HTMLElement) => {
  last = control;
  control.focus({ preventScroll: true });
};

/** Restores the focus of a button that was disabled during its action. */
const restoreFocus = (changes: readonly { target: Node }[]) => {
  const hasNoFocus = document.activeElement === document.body;
  if (hasNoFocus && last instanceof HTMLElement && !last.matches(':disabled'))
    if (changes.some(({ target }) => target === last)) focusWhenEnabled(last);
};

/** If a row or notice with the focused button was removed, focuses the previous control. */
const focusPreviousControl = () => {
  if (document.activeElement !== document.body || !(last instanceof Node) || last.isConnected) return;
  // Pages in the background are still connected, but have `aria-hidden`.
  const focusTarget = previousControls.findLast(
    (each) => each.isConnected && !each.closest('[aria-hidden=true]'),
  );
  if (focusTarget) focusWhenEnabled(focusTarget);
};

if (globalThis.document) {
  document.addEventListener('focusin', storeFocus);
  new MutationObserver(focusPreviousControl).observe(document, { subtree: true, childList: true });
  new MutationObserver(restoreFocus).observe(document, { subtree: true, attributeFilter: ['disabled'] });
}
