import { focusWhenEnabled, isControlFocused, lastFocused } from './lastFocused.web';
import { focusable } from './scrollStops.web';

/** Open dialogs, latest last, each with the control that had the focus `before`. Only the latest dialog traps the focus. */
const open: { before: EventTarget | null }[] = [];

/** Whether the focus was moved to another place on purpose, such as an invalid field. */
const hasMovedOn = (view: HTMLElement) => isControlFocused() && !view.contains(document.activeElement);

/** Keeps the keyboard focus within an open dialog. Returns a function that restores the previous focus. */
export const trapFocus = (view: unknown) => {
  if (!(view instanceof HTMLElement)) return () => {};
  const { activeElement } = document;
  // Nothing has the focus if the button that opened the dialog was disabled meanwhile.
  const dialog = { before: isControlFocused() ? activeElement : lastFocused() };
  const members = () =>
    [...view.querySelectorAll<HTMLElement>(focusable)].filter(
      (member) => !member.ariaDisabled && member.tabIndex >= 0,
    );
  const handleTab = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || open.at(-1) !== dialog) return;
    const controls = members();
    const [first, last] = [controls[0], controls.at(-1)];
    const focused = document.activeElement;
    // The dialog itself has the focus at first.
    const isAtEdge = event.shiftKey ? focused === first || focused === view : focused === last;
    if (view.contains(focused) && !isAtEdge) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  };
  open.push(dialog);
  view.tabIndex = -1;
  // Hide the focus ring, as the dialog itself is no control.
  view.style.outline = 'none';
  if (!view.contains(activeElement)) view.focus({ preventScroll: true });
  // Capture phase, as text fields stop the propagation of keys.
  document.addEventListener('keydown', handleTab, true);
  return () => {
    const index = open.indexOf(dialog);
    open.splice(index, 1);
    document.removeEventListener('keydown', handleTab, true);
    const { before } = dialog;
    const nextDialog = open[index];
    // A dialog that was opened later keeps the focus. It takes over this dialog's `before`, to restore it when it closes.
    if (nextDialog) nextDialog.before = before;
    else if (before instanceof HTMLElement && !hasMovedOn(view)) focusWhenEnabled(before);
  };
};
