import { expect, test } from 'vitest';
import { readConfig, rulesOf } from './conversionRules';

test.each([
  [0.001, 0.001],
  // Values from 0.01 on are percent: 0.1% is 0.001.
  ['0.1', 0.001],
  [undefined, undefined],
])('reads a fee of %s as the fraction %s', (regularFee, fee) => {
  expect(readConfig({ regularFee }).regularFee).toBe(fee);
});

/** Rules for all pairs, and some of BTC/USDT. */
const config = {
  // How far from the price a purchase may use the order book.
  askMaxPer: 0.01,
  // The spread of purchases.
  askSpreadPer: 0.1,
  interval: 500,
  // `askMinAva`: minimum value of a purchase.
  abLimits: [{ symbol: 'BTC_USDT', askMinAva: 5 }],
};

test('uses the general rules for a pair without its own', () => {
  expect(rulesOf(config, 'ETH', 'USDT')).toMatchObject({ symbol: 'ETH_USDT', askMaxPer: 0.01 });
});

test('adds the general spread and interval to the rules of a pair, but not the general depth', () => {
  const rules = rulesOf(config, 'BTC', 'USDT');
  expect(rules).toMatchObject({ askMinAva: 5, askSpreadPer: 0.1, interval: 500 });
  expect(rules.askMaxPer).toBeUndefined();
});
