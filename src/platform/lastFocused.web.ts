let last: EventTarget | null = null;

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

if (globalThis.document) {
  document.addEventListener('focusin', ({ target }) => (last = target));
  new MutationObserver(giveBack).observe(document, { subtree: true, attributeFilter: ['disabled'] });
}
