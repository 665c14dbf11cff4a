import { beforeEach, expect, test, vi } from 'vitest';
import { holdFocus } from './holdFocus';
import { keepPageFocus } from './pageFocus';
import { tellPageName } from './pageName';
import { goOn } from './wayOn';

const add = <Tag extends 'button' | 'div' | 'input'>(tag: Tag) =>
  document.body.appendChild(document.createElement(tag));
beforeEach(() => document.body.replaceChildren());

test('a button that is busy until its dialog is answered gets the keyboard back', async () => {
  const button = add('button');
  button.focus();
  // Browsers take the keyboard from a busy button.
  button.blur();
  button.disabled = true;
  const dialog = add('div');
  const release = holdFocus(dialog);
  expect(document.activeElement).toBe(dialog);
  dialog.remove();
  release();
  expect(document.activeElement).toBe(document.body);
  button.disabled = false;
  await expect.poll(() => document.activeElement).toBe(button);
});

test('a button whose press was refused has the keyboard again, unless its user has moved on', async () => {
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

test('a row that goes takes its button along: the keyboard goes on from where it came', async () => {
  const [first, row] = [add('button'), add('div')];
  const cancel = row.appendChild(document.createElement('button'));
  first.focus();
  cancel.focus();
  row.remove();
  await expect.poll(() => document.activeElement).toBe(first);
});

test('a page that was opened is named in the title, and its heading has the keyboard, however late it comes', async () => {
  const left = add('div');
  left.setAttribute('aria-hidden', 'true');
  left.innerHTML = '<h1 aria-level="1">Assets</h1>';
  tellPageName('App');
  expect(document.activeElement).toBe(document.body);
  add('div').innerHTML = '<h1 aria-level="1">Deposit</h1>';
  await expect.poll(() => document.title).toBe('Deposit · App');
  expect(document.activeElement?.textContent).toBe('Deposit');
});

test('a page without a heading of its own is named by its search, and none keeps the name of the page before', () => {
  document.title = 'Deposit · App';
  tellPageName('App');
  expect(document.title).toBe('App');
  add('div').innerHTML = '<input role="searchbox" aria-label="Find a coin" /><h2>Spot</h2>';
  tellPageName('App');
  expect(document.title).toBe('Find a coin · App');
});

test('a heading that is drawn anew has the keyboard again, and a page that is named by its tab gives it to that', async () => {
  const page = add('div');
  page.innerHTML = '<h1 aria-level="1">Shortcuts</h1>';
  tellPageName('App');
  page.innerHTML = '<h1 aria-level="1">All shortcuts</h1>';
  await expect.poll(() => document.activeElement?.textContent).toBe('All shortcuts');
  page.innerHTML = '<a role="tab" aria-selected="true" href="/bots">Bots</a>';
  tellPageName('App');
  expect(document.activeElement?.textContent).toBe('Bots');
});

test('a page that opens behind a dialog has the keyboard once that has closed', async () => {
  const button = add('button');
  button.focus();
  const dialog = add('div');
  dialog.role = 'dialog';
  const release = holdFocus(dialog);
  button.remove();
  add('div').innerHTML = '<h1 aria-level="1">Your bot</h1>';
  tellPageName('App');
  expect(document.activeElement).toBe(dialog);
  dialog.remove();
  release();
  await expect.poll(() => document.activeElement?.textContent).toBe('Your bot');
});

test('whoever comes back to a page stands where they left it, but no field opens by itself', () => {
  const pages = ['main'];
  const turn = keepPageFocus(() => pages);
  const visit = (left: HTMLElement) => {
    left.focus();
    pages.push('next');
    left.blur();
    turn();
    expect(document.activeElement).toBe(document.body);
    pages.pop();
    turn();
    return document.activeElement;
  };
  const button = add('button');
  expect(visit(button)).toBe(button);
  expect(visit(add('input'))).toBe(document.body);
});

test('keys scroll a long text in which there is nothing to press', async () => {
  const [text, list] = [add('div'), add('div')];
  list.appendChild(document.createElement('button'));
  for (const view of [text, list]) {
    view.style.overflowY = 'auto';
    Object.defineProperty(view, 'scrollHeight', { value: 900 });
  }
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
  expect([text.tabIndex, list.tabIndex]).toEqual([0, -1]);
});

test('Enter in a text field presses the primary button below it; in a number field it only moves the focus there', () => {
  const field = add('input');
  const button = add('button');
  const press = vi.fn();
  button.addEventListener('click', press);
  button.dataset.wayOn = 'next';
  for (const inputMode of ['decimal', 'numeric']) {
    field.inputMode = inputMode;
    field.focus();
    goOn();
    expect(document.activeElement).toBe(button);
  }
  expect(press).not.toHaveBeenCalled();
  field.inputMode = 'text';
  field.focus();
  goOn();
  expect(press).toHaveBeenCalledOnce();
});

test('whoever presses the main button too early types into the field that refuses', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }));
  const [field, button] = [add('input'), add('button')];
  button.dataset.wayOn = 'next';
  button.addEventListener('click', () => field.setAttribute('aria-invalid', 'true'));
  button.focus();
  button.click();
  await expect.poll(() => document.activeElement).toBe(field);
  vi.unstubAllGlobals();
});

test('Enter in a search leads to what it has found first', () => {
  add('div').innerHTML =
    '<div><input role="searchbox" value="sol" /></div><button role="button">Cancel</button>';
  const found = add('button');
  found.setAttribute('role', 'button');
  document.querySelector('input')?.focus();
  goOn();
  expect(document.activeElement).toBe(found);
});
