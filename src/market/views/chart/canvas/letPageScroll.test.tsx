/*
 * Sends made-up touch and wheel events to a child of the host and counts how many its own
 * listeners hear. The listeners of letPageScroll sit on the host and run in the capture phase, so
 * an event they stop never reaches the child.
 */
import { expect, test, vi } from 'vitest';
import { letPageScroll } from './letPageScroll';

/**
 * A plain Event has no touches, and its timeStamp can't be assigned, so both are defined on the
 * event itself.
 */
const touch = (target: HTMLElement, type: string, x: number, y: number, timeStamp: number) => {
  const event = new Event(type, { bubbles: true });
  Object.defineProperties(event, {
    touches: { value: [{ clientX: x, clientY: y }] },
    timeStamp: { value: timeStamp },
  });
  target.dispatchEvent(event);
};

// The second move, to 20 and 20, isn't steeper than wide and would reach the chart if judged
// alone. Hearing 0 thus shows that the first move decides for the whole touch.
test.each([
  ['up or down scrolls the page', { x: 1, y: 8, after: 30 }, 0],
  ['to the side moves the candles', { x: 8, y: 1, after: 30 }, 2],
  ['up or down after a rest picks a candle', { x: 1, y: 8, after: 400 }, 2],
])('a finger that goes %s', (_, { x, y, after }, heard) => {
  const host = document.createElement('div');
  const chart = host.appendChild(document.createElement('div'));
  // The child must be there already, as its touchAction is set during this call.
  letPageScroll(host);
  const onMove = vi.fn();
  chart.addEventListener('touchmove', onMove);
  touch(chart, 'touchstart', 0, 0, 0);
  touch(chart, 'touchmove', x, y, after);
  touch(chart, 'touchmove', 20, 20, after + 16);
  expect(onMove).toHaveBeenCalledTimes(heard);
  expect(chart.style.touchAction).toBe('pan-y');
});

test.each([
  ['scrolls the page', {}, 1000, 0],
  ['zooms with Ctrl', { ctrlKey: true }, 1000, 1],
  ['moves the candles to the side', { deltaX: 9 }, 1000, 1],
  ['zooms where the chart is all of the page', {}, 100, 1],
])('a wheel %s', (_, turn, pageHeight, heard) => {
  const page = document.body.appendChild(document.createElement('div'));
  page.style.overflowY = 'auto';
  Object.defineProperties(page, { clientHeight: { value: 100 }, scrollHeight: { value: pageHeight } });
  const host = page.appendChild(document.createElement('div'));
  const chart = host.appendChild(document.createElement('div'));
  letPageScroll(host);
  const onWheel = vi.fn();
  chart.addEventListener('wheel', onWheel);
  const event = new Event('wheel', { bubbles: true });
  chart.dispatchEvent(Object.assign(event, { ctrlKey: false, deltaX: 0, deltaY: 5, ...turn }));
  expect(onWheel).toHaveBeenCalledTimes(heard);
});
