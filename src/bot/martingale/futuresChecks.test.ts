import { expect, test } from 'vitest';
import { checkMTGFuturesCondition, checkMTGFuturesPriceScale, MTGFuturesTradeRange } from './futuresChecks';

test.each([
  ['percentage', '-1', 'small'],
  ['percentage', '0.1', 'normal'],
  ['percentage', '51', 'large'],
  ['percentage', '', 'normal'],
  ['fixed_num', '0.001', 'small'],
  ['fixed_num', '0.01', 'normal'],
] as const)('checks a price step of type %s and value "%s": %s', (kind, step, state) => {
  // The last argument is the number of price decimals.
  expect(checkMTGFuturesPriceScale(kind, step, 2).state).toBe(state);
});

test.each([
  ['', 'normal'],
  // Too close to the current price of 100.
  ['100.1', 'notEnough'],
  ['0', 'small'],
  // The highest price that can be entered is beyond the range of the bot.
  ['10000000', 'notInRange'],
  ['10000001', 'large'],
  ['79', 'notInRange'],
  ['80', 'normal'],
])('checks a trigger price of "%s": %s', (trigger, state) => {
  expect(checkMTGFuturesCondition(trigger, { currentPrice: 100, top: 200, bottom: 80 }).state).toBe(state);
});

test('returns the default price range of a futures martingale', () => {
  const range = { currentPrice: 30_000, precision: 2 };
  // Longs open up to twice the current price, shorts down to half of it.
  expect(MTGFuturesTradeRange({ ...range, trend: 'long' })).toEqual({ bottom: '0.01', top: '60000' });
  expect(MTGFuturesTradeRange({ ...range, trend: 'short' })).toMatchObject({ bottom: '15000' });
  // Without a current price, there are no defaults.
  expect(MTGFuturesTradeRange({ precision: 2, top: '5', trend: 'long' })).toEqual({ top: '5' });
});
