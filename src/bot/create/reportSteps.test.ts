/*
 * Checks the data that the two creation steps send to analytics, and that the traded pair is found
 * wherever a request keeps it. `report` is replaced by a mock, whose collected calls are compared
 * in order, without the event names.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { report } from '@/network/report/analytics';
import type { OrderRequest } from './createOrder';
import { pairOfRequest } from './reportCreation';
import { reportCreateBot, reportCreateConfirm } from './reportSteps';

vi.mock('@/network/report/analytics', () => ({ report: vi.fn() }));
beforeEach(() => vi.mocked(report).mockClear());

test('reports a creation by its type, and the confirmation of a preset bot by its name', () => {
  // `btcUsdt` is one of the presets that are reported as "Moon".
  const preset: OrderRequest = { copyType: 'btcUsdt', gridProParam: { trend: 'long' } };
  // This grid has a trend too, but its type isn't the futures grid, so no `value3` is expected for
  // it.
  reportCreateBot('grid_v5', preset);
  reportCreateConfirm('grid_v5', preset);
  reportCreateBot('future_grid_v4', { copyType: 'ai', gridProParam: { trend: 'short' } });
  // `value2` is the origin of the parameters, `value3` the direction, which is only reported for futures grids.
  expect(vi.mocked(report).mock.calls.map(([, data]) => data)).toEqual([
    { value: 'grid_v5', value2: 'Moon' },
    { value: 'btcUsdt', value2: 'Moon' },
    { value: 'future_grid_v4', value2: 'Follow_AI', value3: 'short' },
  ]);
});

const btc = { base: 'BTC', quote: 'USDT' };
/**
 * The extra fields show that just `base` and `quote` are returned, as `toEqual` would fail on a
 * leftover `side` or `price`.
 */
const order = { ...btc, side: 'buy', type: 'stopLimit', price: '1', amount: '2' } as const;
test.each<[string, OrderRequest]>([
  ['a grid', { gridProParam: btc }],
  ['a stop-limit order', { stopLimitParam: { stop: '1', limit: '1', customParam: order } }],
  ['an arbitrage', { fsaParams: { spotBase: 'BTC', spotQuote: 'USDT', swapBase: 'BTC.PERP' } }],
])('returns the pair of %s', (_, request) => expect(pairOfRequest(request)).toEqual(btc));
