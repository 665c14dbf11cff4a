import { beforeEach, expect, test, vi } from 'vitest';
import { onTouchOutside } from './onTouchOutside';
import { restorePageFocus } from './pageFocus';
import { setPageTitle } from './pageTitle';
import { pressPrimaryAction } from './primaryAction';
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
  await new Promise((resolve) => setTimeout(resolve));
  expect(document.activeElement).toBe(other);
});

test('keeps the place of a button that stays disabled, and focuses it again once it is enabled', async () => {
  const place = document.body.appendChild(document.createElement('div'));
  const button = place.appendChild(document.createElement('button'));
  button.focus();
  // Browsers remove the focus from disabled buttons.
  button.blur();
  button.disabled = true;
  await vi.waitFor(() => expect(document.activeElement).toBe(place), { timeout: 3000 });
  button.disabled = false;
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
  place.remove();
});

test('a notice only gives way to a covered control, not to the place of a disabled button', async () => {
  vi.useFakeTimers();
  const rect = vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 9, 9));
  const leave = vi.fn();
  const stop = onTouchOutside(() => notice as never, leave);
  const [notice, place] = [add('div'), add('div')];
  const button = place.appendChild(document.createElement('button'));
  button.focus();
  expect(leave).toHaveBeenCalledOnce();
  button.blur();
  button.disabled = true;
  // The observer of the document runs in a microtask.
  await Promise.resolve();
  vi.runAllTimers();
  expect(document.activeElement).toBe(place);
  expect(leave).toHaveBeenCalledOnce();
  stop();
  rect.mockRestore();
  vi.useRealTimers();
});

test('moves the focus to the previous control if a row with the focused button is removed', async () => {
  const [first, row] = [add('button'), add('div')];
  const cancel = row.appendChild(document.createElement('button'));
  first.focus();
  cancel.focus();
  row.remove();
  await expect.poll(() => document.activeElement).toBe(first);
});

test('sets the title and focuses the heading of a new page, even if it renders late', async () => {
  const element = add('div');
  // The previous page, hidden by the new one.
  element.setAttribute('aria-hidden', 'true');
  element.innerHTML = '<h1 aria-level="1">Assets</h1>';
  setPageTitle('App');
  expect(document.activeElement).toBe(document.body);
  add('div').innerHTML = '<h1 aria-level="1">Deposit</h1>';
  await expect.poll(() => document.title).toBe('Deposit · App');
  expect(document.activeElement?.textContent).toBe('Deposit');
});

test('a page without a heading is named after its search field, and never keeps the previous title', () => {
  document.title = 'Deposit · App';
  setPageTitle('App');
  expect(document.title).toBe('App');
  add('div').innerHTML = '<input role="searchbox" aria-label="Find a coin" /><h2>Spot</h2>';
  setPageTitle('App');
  expect(document.title).toBe('Find a coin · App');
});

test('focuses a heading that was replaced, or the selected tab if it names the page', async () => {
  const page = add('div');
  page.innerHTML = '<h1 aria-level="1">Shortcuts</h1>';
  setPageTitle('App');
  page.innerHTML = '<h1 aria-level="1">All shortcuts</h1>';
  await expect.poll(() => document.activeElement?.textContent).toBe('All shortcuts');
  page.innerHTML = '<a role="tab" aria-selected="true" href="/bots">Bots</a>';
  setPageTitle('App');
  expect(document.activeElement?.textContent).toBe('Bots');
});

test('focuses a page that opened behind a dialog once the dialog closes', async () => {
  const button = add('button');
  button.focus();
  const dialog = add('div');
  dialog.role = 'dialog';
  const release = trapFocus(dialog);
  button.remove();
  add('div').innerHTML = '<h1 aria-level="1">Your bot</h1>';
  setPageTitle('App');
  expect(document.activeElement).toBe(dialog);
  dialog.remove();
  release();
  await expect.poll(() => document.activeElement?.textContent).toBe('Your bot');
});

test('Shift and Tab in a newly opened dialog focus its last control, not one behind it', () => {
  const dialog = add('div');
  dialog.innerHTML = '<button>Cancel</button><button>Confirm</button>';
  const release = trapFocus(dialog);
  const press = new KeyboardEvent('keydown', { key: 'Tab', shiftKey: true, bubbles: true, cancelable: true });
  dialog.dispatchEvent(press);
  expect(document.activeElement?.textContent).toBe('Confirm');
  release();
});

test('returns the focus to the last control of a page, but not to text fields', () => {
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
  expect([text.tabIndex, list.tabIndex]).toEqual([0, -1]);
});

test('Enter in a text field presses the primary button, and in a number field only focuses it', () => {
  const field = add('input');
  const button = add('button');
  const press = vi.fn();
  button.addEventListener('click', press);
  // Marks the primary button, as `primaryAction` does.
  button.dataset.primaryAction = 'true';
  // The button after an amount often moves funds, so Enter alone must not press it.
  for (const inputMode of ['decimal', 'numeric']) {
    field.inputMode = inputMode;
    field.focus();
    pressPrimaryAction();
    expect(document.activeElement).toBe(button);
  }
  expect(press).not.toHaveBeenCalled();
  field.inputMode = 'text';
  field.focus();
  pressPrimaryAction();
  expect(press).toHaveBeenCalledOnce();
});

test('pressing the primary button focuses the first invalid field', async () => {
  // A device with a mouse: on phones, focusing the field would open the keyboard.
  vi.stubGlobal('matchMedia', () => ({ matches: true }));
  const [field, button] = [add('input'), add('button')];
  button.dataset.primaryAction = 'true';
  button.addEventListener('click', () => field.setAttribute('aria-invalid', 'true'));
  button.focus();
  button.click();
  await expect.poll(() => document.activeElement).toBe(field);
  vi.unstubAllGlobals();
});

test('stops looking for invalid fields after the page was closed', () => {
  vi.useFakeTimers();
  vi.stubGlobal('matchMedia', () => ({ matches: true }));
  const button = add('button');
  button.dataset.primaryAction = 'true';
  button.click();
  button.remove();
  // The first search runs after 50 ms, and must not schedule another one.
  vi.advanceTimersByTime(50);
  expect(vi.getTimerCount()).toBe(0);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('Enter in a search field focuses the first result', () => {
  // "Cancel" belongs to the search field, so it isn't a result.
  add('div').innerHTML =
    '<div><input role="searchbox" value="sol" /></div><button role="button">Cancel</button>';
  const firstResult = add('button');
  firstResult.setAttribute('role', 'button');
  document.querySelector('input')?.focus();
  pressPrimaryAction();
  expect(document.activeElement).toBe(firstResult);
});
