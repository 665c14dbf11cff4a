import { expect, test, vi } from 'vitest';
import { allowPageScroll } from './allowPageScroll';

const touch = (target: HTMLElement, type: string, x: number, y: number, timeStamp: number) => {
  const event = new Event(type, { bubbles: true });
  Object.defineProperties(event, {
    touches: { value: [{ clientX: x, clientY: y }] },
    timeStamp: { value: timeStamp },
  });
  target.dispatchEvent(event);
};

// `after`: milliseconds between the first touch and the first move. The chart receives either both moves or none.
test.each([
  ['vertical swipe scrolls the page', { x: 1, y: 8, after: 30 }, 0],
  ['horizontal swipe moves the candles', { x: 8, y: 1, after: 30 }, 2],
  ['vertical swipe after a long tap selects a candle', { x: 1, y: 8, after: 400 }, 2],
])('a %s', (_, { x, y, after }, eventCount) => {
  const host = document.createElement('div');
  const chart = host.appendChild(document.createElement('div'));
  allowPageScroll(host);
  const onMove = vi.fn();
  chart.addEventListener('touchmove', onMove);
  touch(chart, 'touchstart', 0, 0, 0);
  touch(chart, 'touchmove', x, y, after);
  touch(chart, 'touchmove', 20, 20, after + 16);
  expect(onMove).toHaveBeenCalledTimes(eventCount);
  // The browser scrolls vertically, and leaves horizontal swipes to the chart.
  expect(chart.style.touchAction).toBe('pan-y');
});

// The last value is the number of events that reach the chart: 0 if the page scrolls instead. With 1000 px, the page is longer
// than its visible part of 100 px.
test.each([
  ['scrolls the page', {}, 1000, 0],
  ['zooms with Ctrl', { ctrlKey: true }, 1000, 1],
  ['moves the candles to the side', { deltaX: 9 }, 1000, 1],
  ['zooms if the page does not scroll', {}, 100, 1],
])('the mouse wheel %s', (_, eventFields, pageHeight, eventCount) => {
  const page = document.body.appendChild(document.createElement('div'));
  page.style.overflowY = 'auto';
  Object.defineProperties(page, { clientHeight: { value: 100 }, scrollHeight: { value: pageHeight } });
  const host = page.appendChild(document.createElement('div'));
  const chart = host.appendChild(document.createElement('div'));
  allowPageScroll(host);
  const onWheel = vi.fn();
  chart.addEventListener('wheel', onWheel);
  const event = new Event('wheel', { bubbles: true });
  chart.dispatchEvent(Object.assign(event, { ctrlKey: false, deltaX: 0, deltaY: 5, ...eventFields }));
  expect(onWheel).toHaveBeenCalledTimes(eventCount);
});
