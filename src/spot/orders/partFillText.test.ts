import { beforeAll, expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { partFillText } from './partFillText';

beforeAll(loadTexts);

const symbol = pairForTests('BTC/USDT', { amount: 4 });
const filled = { filled_amount: 0.02, filled_value: 1400, fee: 0.00002, feeCoin: 'BTC' };

test.each([
  ['BUY', '15000', {}, 'Partly filled: 1,400.00 of 15,000.00 USDT'],
  // 1,400, plus the fee of 40.
  ['BUY', '15000', { fee: 40, feeCoin: 'USDT' }, 'Partly filled: 1,440.00 of 15,000.00 USDT'],
  ['SELL', '0.5', {}, 'Partly filled: 0.02 of 0.5 BTC'],
  // No text if at most two of the smallest trades are left: 0.0001 BTC cost 7 USDT.
  ['BUY', '1409', {}, undefined],
  // An unknown fee can take another 0.5% of the order.
  ['BUY', '1420', { fee: Number.NaN }, undefined],
  ['SELL', '0.02', {}, undefined],
] as const)('%s %s, filled with %j: %s', (side, amount, more, text) => {
  expect(partFillText({ symbol, side, amount }, { ...filled, ...more })).toBe(text);
});
