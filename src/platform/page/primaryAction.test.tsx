import { beforeEach, expect, test, vi } from 'vitest';
import { pressPrimaryAction } from './primaryAction';

const add = <Tag extends 'button' | 'div' | 'input'>(tag: Tag) =>
  document.body.appendChild(document.createElement(tag));
beforeEach(() => document.body.replaceChildren());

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
