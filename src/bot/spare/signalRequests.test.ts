/*
 * Checks requests for trading signals and strategy alerts against the sandbox that
 * `tradeApiForTests` starts before the tests are defined. `testResponses` turns the table into
 * tests that compare the first emitted value with a partial expectation. The last test stores a
 * list of pairs and reads it back.
 */
import { expect, test } from 'vitest';
import { btc, get, listWith, numericText, testResponses, tradeApiForTests } from './tradeApiForTests';

const { api } = await tradeApiForTests();

/**
 * The sandbox clock stands at noon on 1 June 2026 (months count from zero), and the query asks for
 * an alert before 30 May. The alert is therefore over 60 hours old, so `is24HourAgo` is true.
 */
const alert = { ...btc, signal: expect.stringMatching(/long/) as string, is24HourAgo: true };

testResponses([
  ['returns strategies', () => api.queryKolStrategy('en'), { signals: listWith({ kol_signal_id: '1' }) }],
  [
    'returns a strategy',
    () => api.queryKolStrategyDetail('1', 'en'),
    { properties: expect.stringContaining('title') },
  ],
  [
    'returns the performance of a strategy',
    () => api.queryStrategyPerformance('1', '30'),
    { values: expect.arrayContaining([numericText]) },
  ],
  [
    'returns the signals of a strategy',
    () => api.queryKolStrategySignals('1'),
    { alerts: listWith({ signal: 'long' }) },
  ],
  [
    'returns earlier signals of a strategy',
    () => api.queryKolStrategyHistorySignals('1', [btc], 'en'),
    listWith(btc),
  ],
  [
    'returns the last signal before a time',
    () => api.queryStrategySignal('1', { base: 'BTC', time: Date.UTC(2026, 4, 30) }),
    alert,
  ],
  [
    'returns signals by pair',
    () => api.queryMultiCoinsSignalList('martingale', ['BTC/USDT']),
    { signals: [{ signal_type: 'rsi_15m' }] },
  ],
]);

test('alerts can be limited to certain pairs', async () => {
  // There is no subscription yet.
  await expect(get(api.queryStrategySubscriptionInfo('1'))).rejects.toMatchObject({ code: -1 });
  await get(api.updateSubscribeStrategySignals('1', [btc, { base: 'XRP', quote: 'USDT' }]));
  // The strategy doesn't trade XRP.
  expect(await get(api.queryStrategySubscriptionInfo('1'))).toMatchObject({ symbols: [btc] });
});
