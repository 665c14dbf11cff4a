/*
 * Runs the chart class against a fake library instance, to check what it forwards to the library
 * and reports through its events. Settings go in through `applySetup`, touches as DOM events on
 * the host element.
 */
import { init } from 'klinecharts';
import { expect, test, vi } from 'vitest';
import { dateStyle } from '@/network/date/dateStyle';
import type { KlineSetup } from './chartMessages';
import { KlineChart } from './KlineChart';

// Replaces `init` alone: importing `KlineChart` already runs its registrations, which may use the
// other exports.
vi.mock('klinecharts', async (load) => ({ ...(await load<object>()), init: vi.fn() }));

const setup: KlineSetup = {
  precision: 2,
  interval: '1D',
  isLine: false,
  locale: 'en',
  dateStyle: dateStyle.read(),
  clockLead: 0,
  colors: {} as KlineSetup['colors'],
  indicators: [],
  showCountDown: false,
  enableYAxisScale: true,
};

/** Creates a chart with a mocked library. `parts` defines the functions that a test needs, all others do nothing. */
const chartWith = (parts: Record<string, unknown>, onSelect = vi.fn()) => {
  // A function missing from `parts` is a new mock at each access and returns undefined. This lets
  // the constructor bind `resize` and call the rest.
  vi.mocked(init).mockReturnValue(
    new Proxy(parts, { get: (target, name) => target[String(name)] ?? vi.fn() }) as never,
  );
  // Must be attached to the document, because the selection listens there for `touchend`, which
  // bubbles up from the host.
  const host = document.body.appendChild(document.createElement('div'));
  const chart = new KlineChart(host, { onLoadMore: vi.fn(), onSelect, onAxisWidth: vi.fn() });
  return { chart, host, onSelect };
};

test('applies settings only if they have changed', () => {
  const setStyles = vi.fn();
  const { chart } = chartWith({ setStyles });
  chart.applySetup(setup);
  chart.applySetup({ ...setup });
  expect(setStyles).toHaveBeenCalledTimes(1);
  chart.applySetup({ ...setup, locale: 'de' });
  expect(setStyles).toHaveBeenCalledTimes(2);
});

test('a tap shows the crosshair and the details of a candle, and the next tap hides them', () => {
  const executeAction = vi.fn();
  const { host, onSelect } = chartWith({
    executeAction,
    // With the host's corner at 0, 0, the finger at 50, 60 lies inside this area and keeps its
    // coordinates.
    getSize: () => ({ left: 0, top: 0, width: 300, height: 200 }),
    // The chart has one candle, which is at every position.
    convertFromPixel: () => [{ dataIndex: 0 }],
    getDataList: () => [{ timestamp: 1 }],
  });
  const finger = { clientX: 50, clientY: 60 };
  const tap = () => {
    for (const type of ['touchstart', 'touchend']) {
      // A plain `Event` has no touch lists, so they are defined on it. Both events share one
      // position, which makes the distance 0 and the touch a tap.
      const touches = { touches: { value: [finger] }, changedTouches: { value: [finger] } };
      host.dispatchEvent(Object.defineProperties(new Event(type, { bubbles: true }), touches));
    }
  };
  tap();
  expect(executeAction).toHaveBeenLastCalledWith(
    'onCrosshairChange',
    expect.objectContaining({ x: 50, y: 60 }),
  );
  expect(onSelect).toHaveBeenLastCalledWith(expect.objectContaining({ candle: expect.anything() }));
  tap();
  // `touchstart` has already hidden the crosshair. `touchend` must hide it again rather than show
  // it, as it was visible before the touch.
  expect(executeAction).toHaveBeenLastCalledWith('onCrosshairChange', undefined);
  expect(onSelect).toHaveBeenLastCalledWith(undefined);
});
