/*
 * Checks the window title and the focused element after `setPageTitle` runs on pages built from
 * plain markup. The function updates once during the call and again after later changes of the
 * body, so the tests check the first result directly and poll for the others.
 */
import { beforeEach, expect, test } from 'vitest';
import { setPageTitle } from './pageTitle';
import { trapFocus } from './trapFocus';

const add = <Tag extends 'button' | 'div'>(tag: Tag) =>
  document.body.appendChild(document.createElement(tag));
beforeEach(() => document.body.replaceChildren());

test('sets the title and focuses the heading of a new page, even if it renders late', async () => {
  const element = add('div');
  // The previous page, hidden by the new one.
  element.setAttribute('aria-hidden', 'true');
  element.innerHTML = '<h1 aria-level="1">Assets</h1>';
  setPageTitle('App');
  expect(document.activeElement).toBe(document.body);
  add('div').innerHTML = '<h1 aria-level="1">Deposit</h1>';
  // One update sets the title and then the focus, so the focus needs no polling.
  await expect.poll(() => document.title).toBe('Deposit · App');
  expect(document.activeElement?.textContent).toBe('Deposit');
});

test('a page without a heading is named after its search field, and never keeps the previous title', () => {
  document.title = 'Deposit · App';
  setPageTitle('App');
  expect(document.title).toBe('App');
  add('div').innerHTML = '<input role="searchbox" aria-label="Find a coin" /><h2>Spot</h2>';
  setPageTitle('App');
  // The search field's label takes precedence over the `h2`.
  expect(document.title).toBe('Find a coin · App');
});

test('focuses a heading that was replaced, or the selected tab if it names the page', async () => {
  const page = add('div');
  page.innerHTML = '<h1 aria-level="1">Shortcuts</h1>';
  setPageTitle('App');
  page.innerHTML = '<h1 aria-level="1">All shortcuts</h1>';
  await expect.poll(() => document.activeElement?.textContent).toBe('All shortcuts');
  page.innerHTML = '<a role="tab" aria-selected="true" href="/bots">Bots</a>';
  // A tab is focused only if something had the focus before, here the headings above.
  setPageTitle('App');
  expect(document.activeElement?.textContent).toBe('Bots');
});

test('focuses a page that opened behind a dialog once the dialog closes', async () => {
  const button = add('button');
  button.focus();
  const dialog = add('div');
  dialog.role = 'dialog';
  const release = trapFocus(dialog);
  // Leaves the dialog no connected control to return the focus to.
  button.remove();
  add('div').innerHTML = '<h1 aria-level="1">Your bot</h1>';
  setPageTitle('App');
  expect(document.activeElement).toBe(dialog);
  // This removal triggers the update that focuses the heading. Observers run asynchronously, so
  // `release` comes first.
  dialog.remove();
  release();
  await expect.poll(() => document.activeElement?.textContent).toBe('Your bot');
});
