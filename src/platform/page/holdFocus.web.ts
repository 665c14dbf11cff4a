import { focusOn, lastFocused } from './lastFocused.web';
import { focusable } from './scrollStops.web';

/** Of dialogs that lie on each other, the last one holds the keyboard. */
const open: { before: EventTarget | null }[] = [];

/** Whether the keyboard is somewhere else on purpose, such as in a field that was refused. */
const hasMovedOn = (view: HTMLElement) => {
  const { activeElement, body } = document;
  return activeElement !== null && activeElement !== body && !view.contains(activeElement);
};

/** Keeps the keyboard inside a dialog while it is open, and returns to where it was. */
export const holdFocus = (view: unknown) => {
  if (!(view instanceof HTMLElement)) return () => {};
  const { activeElement, body } = document;
  const dialog = { before: activeElement === body ? lastFocused() : activeElement };
  const members = () =>
    [...view.querySelectorAll<HTMLElement>(focusable)].filter(
      (member) => !member.ariaDisabled && member.tabIndex >= 0,
    );
  const turn = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || open.at(-1) !== dialog) return;
    const inside = members();
    const [first, last] = [inside[0], inside.at(-1)];
    const edge = event.shiftKey ? first : last;
    if (view.contains(document.activeElement) && document.activeElement !== edge) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  };
  open.push(dialog);
  view.tabIndex = -1;
  // The frame of what has the keyboard is for controls, and the dialog itself is none.
  view.style.outline = 'none';
  if (!view.contains(activeElement)) view.focus({ preventScroll: true });
  // Before the text fields, which let no key press pass.
  document.addEventListener('keydown', turn, true);
  return () => {
    const place = open.indexOf(dialog);
    open.splice(place, 1);
    document.removeEventListener('keydown', turn, true);
    const { before } = dialog;
    const above = open[place];
    // A dialog that has opened meanwhile keeps the keyboard, and gives it back in the end.
    if (above) above.before = before;
    else if (before instanceof HTMLElement && !hasMovedOn(view)) focusOn(before);
  };
};
