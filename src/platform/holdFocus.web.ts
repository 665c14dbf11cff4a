const focusable = 'a[href], button, input, textarea, select, [tabindex]:not([tabindex="-1"])';

/** Of dialogs that lie on each other, the last one holds the keyboard. */
const open: HTMLElement[] = [];

/** Keeps the keyboard inside a dialog while it is open, and returns to where it was. */
export const holdFocus = (view: unknown) => {
  if (!(view instanceof HTMLElement)) return () => {};
  const before = document.activeElement;
  const members = () =>
    [...view.querySelectorAll<HTMLElement>(focusable)].filter((member) => !member.ariaDisabled);
  const turn = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || open.at(-1) !== view) return;
    const inside = members();
    const [first, last] = [inside[0], inside.at(-1)];
    const edge = event.shiftKey ? first : last;
    if (view.contains(document.activeElement) && document.activeElement !== edge) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  };
  open.push(view);
  view.tabIndex = -1;
  if (!view.contains(before)) view.focus({ preventScroll: true });
  document.addEventListener('keydown', turn);
  return () => {
    open.splice(open.lastIndexOf(view), 1);
    document.removeEventListener('keydown', turn);
    if (before instanceof HTMLElement) before.focus({ preventScroll: true });
  };
};
