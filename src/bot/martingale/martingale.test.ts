import { expect, test } from 'vitest';
import { checkMTGFuturesCondition, checkMTGFuturesPriceScale, MTGFuturesTradeRange } from './futuresChecks';
import { calcMTGDiyMinInvest, calculateMartingaleMinInvest } from './minimum';

const pair = { precision: 2, amount: 4, precisionCost: 2, limit: { cost: { min: '5' } } };

test.each([
  // 1 + 1 + 2 + 4 shares of 5, five times.
  [3, '2', '200'],
  [3, '1', '100'],
  [3, '', '200'],
  [0, '2', '25'],
])('%s further orders that grow by "%s" need %s', (orders, scale, least) => {
  expect(calculateMartingaleMinInvest(pair, orders, scale, 10)).toBe(least);
});

test('chosen shares need 1.2 times as much', () => {
  expect(calcMTGDiyMinInvest(pair, [{ shares: 1 }, { shares: '2' }], 10)).toBe('18');
  expect(calcMTGDiyMinInvest(pair, undefined, 10)).toBe('');
});

test.each([
  ['percentage', '-1', 'small'],
  ['percentage', '0.1', 'normal'],
  ['percentage', '51', 'large'],
  ['percentage', '', 'normal'],
  ['fixed_num', '0.001', 'small'],
  ['fixed_num', '0.01', 'normal'],
] as const)('a step by %s of "%s" is %s', (kind, step, state) => {
  expect(checkMTGFuturesPriceScale(kind, step, 2).state).toBe(state);
});

test.each([
  ['', 'normal'],
  ['100.1', 'notEnough'],
  ['0', 'small'],
  ['10000000', 'notInRange'],
  ['10000001', 'large'],
  ['79', 'notInRange'],
  ['80', 'normal'],
])('a trigger at "%s" is %s', (trigger, state) => {
  expect(checkMTGFuturesCondition(trigger, { currentPrice: 100, top: 200, bottom: 80 }).state).toBe(state);
});

test('a futures bot trades between these prices unless told otherwise', () => {
  const range = { currentPrice: 30_000, precision: 2 };
  expect(MTGFuturesTradeRange({ ...range, trend: 'long' })).toEqual({ bottom: '0.01', top: '60000' });
  expect(MTGFuturesTradeRange({ ...range, trend: 'short' })).toMatchObject({ bottom: '15000' });
  expect(MTGFuturesTradeRange({ precision: 2, top: '5', trend: 'long' })).toEqual({ top: '5' });
});
