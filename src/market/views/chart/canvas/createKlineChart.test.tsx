/*
 * Drives `KlineChart` with a substitute for the object that `init` returns, so that its calls to
 * the library can be checked without drawing. Setups go in through `setUp`, taps as touch events
 * at the host; results are read from the mocked library methods and `onSelect`.
 */
import { init } from 'klinecharts';
import { expect, test, vi } from 'vitest';
import { dateStyle } from '@/network/date/dateStyle';
import type { KlineSetup } from './chartMessages';
import { KlineChart } from './createKlineChart';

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

/** A chart whose library does as told. */
const chartWith = (parts: Record<string, unknown>, onSelect = vi.fn()) => {
  // Any method missing in `parts` becomes a mock that returns undefined, which is enough for the
  // constructor's calls.
  vi.mocked(init).mockReturnValue(
    new Proxy(parts, { get: (own, name) => own[String(name)] ?? vi.fn() }) as never,
  );
  // Must be in the document: `handleTouch` listens for the bubbling `touchend` there.
  const host = document.body.appendChild(document.createElement('div'));
  const chart = new KlineChart(host, { onLoadMore: vi.fn(), onSelect, onAxisWidth: vi.fn() });
  return { chart, host, onSelect };
};

test('a chart is drawn anew only for a setup that differs', () => {
  const setStyles = vi.fn();
  const { chart } = chartWith({ setStyles });
  chart.setUp(setup);
  // A new object with equal content, as after a render.
  chart.setUp({ ...setup });
  expect(setStyles).toHaveBeenCalledTimes(1);
  chart.setUp({ ...setup, locale: 'de' });
  expect(setStyles).toHaveBeenCalledTimes(2);
});

test('a tap shows the cross, and the next one takes its lines and the candle’s figures away', () => {
  const executeAction = vi.fn();
  const { host, onSelect } = chartWith({
    executeAction,
    // The finger at 50, 60 is within these 300 by 200 pixels, so `crossAt` finds a pane.
    getSize: () => ({ left: 0, top: 0, width: 300, height: 200 }),
    convertFromPixel: () => [{ dataIndex: 0 }],
    getDataList: () => [{ timestamp: 1 }],
  });
  const finger = { clientX: 50, clientY: 60 };
  const tap = () => {
    for (const type of ['touchstart', 'touchend']) {
      // Start and end share one position: a distance of 0 counts as a tap.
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
  expect(executeAction).toHaveBeenLastCalledWith('onCrosshairChange', undefined);
  expect(onSelect).toHaveBeenLastCalledWith(undefined);
});
