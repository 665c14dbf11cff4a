/*
 * Checks where the keyboard focus goes when the focused control is disabled, removed, or left
 * behind by a dialog or a page change. Elements are built in an emptied body, and `blur()`
 * followed by `disabled = true` imitates how browsers treat a disabled button. Dialogs and page
 * changes move the focus at once, but reactions to changes of the document come later, so those
 * tests poll, wait or run fake timers before they read `document.activeElement`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { onTouchOutside } from './onTouchOutside';
import { restorePageFocus } from './pageFocus';
import { trapFocus } from './trapFocus';

// Several tests call no function: the imported modules react to events and changes of the whole document.
const add = <Tag extends 'button' | 'div' | 'input'>(tag: Tag) =>
  document.body.appendChild(document.createElement(tag));
beforeEach(() => document.body.replaceChildren());

test('returns the focus to a button that was disabled during its dialog', async () => {
  const button = add('button');
  button.focus();
  // Browsers remove the focus from disabled buttons.
  button.blur();
  button.disabled = true;
  const dialog = add('div');
  const release = trapFocus(dialog);
  expect(document.activeElement).toBe(dialog);
  dialog.remove();
  release();
  // The button is still disabled when the dialog closes, so the focus can't return to it yet.
  expect(document.activeElement).toBe(document.body);
  button.disabled = false;
  await expect.poll(() => document.activeElement).toBe(button);
});

test('focuses a button again after it was disabled, unless the user has moved on', async () => {
  const [button, other] = [add('button'), add('button')];
  const press = (meanwhile: () => void) => {
    button.focus();
    button.blur();
    button.disabled = true;
    meanwhile();
    button.disabled = false;
  };
  press(() => {});
  await expect.poll(() => document.activeElement).toBe(button);
  press(() => other.focus());
  // Without this wait, the check would pass before a late return of the focus could happen.
  await new Promise((resolve) => setTimeout(resolve));
  expect(document.activeElement).toBe(other);
});

test('focuses the view around a button that stays disabled, and the button once it is enabled again', async () => {
  const viewAround = add('div');
  const button = viewAround.appendChild(document.createElement('button'));
  button.focus();
  // Browsers remove the focus from disabled buttons.
  button.blur();
  button.disabled = true;
  // The view gets the focus only after a delay, so this waits longer than the default second of
  // `waitFor`.
  await vi.waitFor(() => expect(document.activeElement).toBe(viewAround), { timeout: 3000 });
  button.disabled = false;
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
  viewAround.remove();
});

test('a notice closes when a control behind it gets the focus, but not the view around a disabled button', async () => {
  // Must come before the button is disabled, so that the delayed change of focus uses a fake
  // timer.
  vi.useFakeTimers();
  // All elements are in the same place, so the notice covers the button.
  const rect = vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 9, 9));
  const [notice, viewAround] = [add('div'), add('div')];
  const close = vi.fn();
  const stop = onTouchOutside(() => notice as never, close);
  const button = viewAround.appendChild(document.createElement('button'));
  button.focus();
  expect(close).toHaveBeenCalledOnce();
  button.blur();
  button.disabled = true;
  // The observer of the document runs in a microtask.
  await Promise.resolve();
  // Moves the focus to the view around the button without a real delay. The observer has to run
  // first, as it reacts to the disabled button.
  vi.runAllTimers();
  expect(document.activeElement).toBe(viewAround);
  // Still the one call from focusing the button: the view got the focus from code, which must not
  // close the notice.
  expect(close).toHaveBeenCalledOnce();
  stop();
  rect.mockRestore();
  vi.useRealTimers();
});

test('moves the focus to the previous control if a row with the focused button is removed', async () => {
  const [first, row] = [add('button'), add('div')];
  const cancel = row.appendChild(document.createElement('button'));
  // The order matters: `first` has to be focused before `cancel` to count as the previous control.
  first.focus();
  cancel.focus();
  row.remove();
  await expect.poll(() => document.activeElement).toBe(first);
});

test('Shift and Tab in a newly opened dialog focus its last control, not one behind it', () => {
  const dialog = add('div');
  dialog.innerHTML = '<button>Cancel</button><button>Confirm</button>';
  const release = trapFocus(dialog);
  const press = new KeyboardEvent('keydown', { key: 'Tab', shiftKey: true, bubbles: true, cancelable: true });
  // A dispatched key event has no default action, so only the handler of `trapFocus` can move the
  // focus here.
  dialog.dispatchEvent(press);
  expect(document.activeElement?.textContent).toBe('Confirm');
  release();
});

test('returns the focus to the last control of a page, but not to text fields', () => {
  // The same array is changed by `push` and `pop`, so the callback returns the current pages at
  // each navigation.
  const pages = ['main'];
  const handleNavigation = restorePageFocus(() => pages);
  const visit = (element: HTMLElement) => {
    element.focus();
    pages.push('next');
    element.blur();
    handleNavigation();
    expect(document.activeElement).toBe(document.body);
    pages.pop();
    handleNavigation();
    return document.activeElement;
  };
  const button = add('button');
  expect(visit(button)).toBe(button);
  expect(visit(add('input'))).toBe(document.body);
});

test('long texts without controls can be scrolled by keyboard', async () => {
  const [text, list] = [add('div'), add('div')];
  list.appendChild(document.createElement('button'));
  for (const view of [text, list]) {
    view.style.overflowY = 'auto';
    Object.defineProperty(view, 'scrollHeight', { value: 900 });
  }
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
  // A `div` has a `tabIndex` of -1 by default, so the list was left alone: its button can already
  // take the focus.
  expect([text.tabIndex, list.tabIndex]).toEqual([0, -1]);
});
