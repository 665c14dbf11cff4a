// These modules only need to be loaded, as they add listeners of their own.
import './dragSideways.web';
import './groupKeys.web';
import './scrollStops.web';

let last: EventTarget | null = null;

/** Previously focused controls, latest last. */
let previousControls: HTMLElement[] = [];
const maxStored = 20;

/** Has the focus in place of a button that stays disabled, so that keyboards and screen readers continue from there. */
let substitute: HTMLElement | null = null;
/** Milliseconds until a button counts as disabled for good. Most are enabled again after their action. */
const busyTime = 1500;

/** False if nothing has the focus, or only the `substitute` of a disabled button. */
export const isControlFocused = () =>
  document.activeElement !== document.body && document.activeElement !== substitute;

const storeFocus = ({ target }: FocusEvent) => {
  if (target === substitute) return;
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

const focusSubstitute = () => {
  if (isControlFocused() || !(last instanceof HTMLElement) || !last.matches(':disabled')) return;
  substitute = last.parentElement;
  if (!substitute) return;
  substitute.tabIndex = -1;
  // Hide the focus ring, as the view is no control.
  substitute.style.outline = 'none';
  substitute.focus({ preventScroll: true });
};

/** Restores the focus of a button that was disabled during its action. */
const restoreFocus = (changes: readonly { target: Node }[]) => {
  if (isControlFocused() || !(last instanceof HTMLElement) || !changes.some(({ target }) => target === last))
    return;
  if (last.matches(':disabled')) setTimeout(focusSubstitute, busyTime);
  else focusWhenEnabled(last);
};

/** If a row or notice with the focused button was removed, focuses the previous control. */
const focusPreviousControl = () => {
  if (isControlFocused() || !(last instanceof Node) || last.isConnected) return;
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
