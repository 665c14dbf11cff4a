import { afterEach, beforeEach, expect, test, vi } from 'vitest';
// Adds its listeners to the window.
import './dragSideways.web';

const onPress = vi.fn();
let row: HTMLElement;
let pill: HTMLElement;

beforeEach(() => {
  onPress.mockClear();
  row = document.body.appendChild(document.createElement('div'));
  row.style.overflowX = 'auto';
  Object.defineProperties(row, { clientWidth: { value: 100 }, scrollWidth: { value: 900 } });
  pill = row.appendChild(document.createElement('button'));
  pill.addEventListener('click', onPress);
});
afterEach(async () => {
  document.body.replaceChildren();
  // Clicks are ignored until the next tick after a drag.
  await new Promise((resolve) => setTimeout(resolve));
});

const point = (type: string, clientX: number, clientY: number, pointerType: string) =>
  pill.dispatchEvent(
    Object.assign(new Event(type, { bubbles: true }), {
      clientX,
      clientY,
      pointerType,
      button: 0,
      buttons: 1,
    }),
  );

test.each([
  ['a horizontal drag with the mouse scrolls the row without a click', 'mouse', { x: -60, y: 4 }, 60, 0],
  ['a slight movement counts as a click', 'mouse', { x: -3, y: 1 }, 0, 1],
  ['a vertical drag does not scroll the row', 'mouse', { x: -20, y: 60 }, 0, 1],
  ['leaves touch gestures to the browser', 'touch', { x: -60, y: 4 }, 0, 1],
])('%s', (_, pointerType, { x, y }, moved, presses) => {
  point('pointerdown', 80, 10, pointerType);
  point('pointermove', 80 + x, 10 + y, pointerType);
  point('pointerup', 80 + x, 10 + y, pointerType);
  // Browsers also click after a drag. Only a drag that scrolls the row suppresses this.
  pill.click();
  expect(row.scrollLeft).toBe(moved);
  expect(onPress).toHaveBeenCalledTimes(presses);
});

test('ignores views with their own drag gestures', () => {
  // Charts, for example, set this style.
  pill.style.touchAction = 'pan-y';
  point('pointerdown', 80, 10, 'mouse');
  point('pointermove', 20, 10, 'mouse');
  point('pointerup', 20, 10, 'mouse');
  expect(row.scrollLeft).toBe(0);
});
