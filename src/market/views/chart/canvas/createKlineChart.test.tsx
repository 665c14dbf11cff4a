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

test('a chart is drawn anew only for a setup that differs', () => {
  const setStyles = vi.fn();
  const parts: Record<string, unknown> = { setStyles };
  vi.mocked(init).mockReturnValue(
    new Proxy(parts, { get: (own, name) => own[String(name)] ?? vi.fn() }) as never,
  );
  const chart = new KlineChart(document.createElement('div'), {
    onLoadMore: vi.fn(),
    onSelect: vi.fn(),
    onAxisWidth: vi.fn(),
  });
  chart.setUp(setup);
  chart.setUp({ ...setup });
  expect(setStyles).toHaveBeenCalledTimes(1);
  chart.setUp({ ...setup, locale: 'de' });
  expect(setStyles).toHaveBeenCalledTimes(2);
});
