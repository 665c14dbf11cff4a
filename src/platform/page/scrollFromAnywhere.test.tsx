import { beforeEach, expect, test, vi } from 'vitest';
import './scrollFromAnywhere.web';

const scrollBy = vi.fn();
const add = <Tag extends 'div' | 'input'>(tag: Tag) => document.body.appendChild(document.createElement(tag));

beforeEach(() => {
  document.body.replaceChildren();
  scrollBy.mockClear();
  const page = Object.assign(add('div'), { scrollBy });
  page.style.overflowY = 'auto';
  Object.defineProperties(page, { clientHeight: { value: 500 }, scrollHeight: { value: 3000 } });
  // The code looks for the visible page at the centre of the app.
  document.elementFromPoint = () => page;
});

test('the wheel also scrolls the page while the mouse is beside the app or over its fixed tabs', () => {
  const scrollWheel = (view: Element) =>
    view.dispatchEvent(Object.assign(new Event('wheel', { bubbles: true }), { deltaY: 120, deltaMode: 0 }));
  const page = document.elementFromPoint(0, 0)!;
  scrollWheel(page);
  // Over the page itself, the browser scrolls.
  expect(scrollBy).not.toHaveBeenCalled();
  // The app fills `body`. In wide windows, `documentElement` is also visible beside it.
  const besideApp = document.documentElement;
  const fixedTabs = add('div');
  scrollWheel(besideApp);
  scrollWheel(fixedTabs);
  expect(scrollBy.mock.calls).toEqual([[{ top: 120 }], [{ top: 120 }]]);
});

test('Page Down scrolls a page without focus, unless a field is focused', () => {
  const press = (view: Element) =>
    view.dispatchEvent(new KeyboardEvent('keydown', { key: 'PageDown', bubbles: true, cancelable: true }));
  press(document.body);
  // 90% of the visible height.
  expect(scrollBy).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ top: 450 }));
  const field = add('input');
  field.focus();
  press(field);
  expect(scrollBy).toHaveBeenCalledOnce();
});
