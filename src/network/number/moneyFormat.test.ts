import { expect, test } from 'vitest';
import { formatNumber } from './formatNumber';
import { balanceFormat, gainFormat } from './moneyFormat';

// Dollars have two decimals, other coins up to eight. Smaller amounts have more, so that they don't read 0. Never rounded up.
test.each([
  ['1000.000134740105', 'USDT', '1,000.00'],
  ['12.5', 'USDT', '12.50'],
  ['1249.499', 'USDC', '1,249.49'],
  ['0.00421', 'USDT', '0.00421'],
  // The demo money of futures accounts.
  ['8500.00571761', 'VAVERU', '8,500.00'],
  ['1.642142217951433', 'ETH', '1.64214221'],
  ['0.00000000123', 'BTC', '0.00000000123'],
  [undefined, 'USDT', '--'],
])('formats a balance of %s %s as %s', (amount, coin, text) => {
  expect(formatNumber(amount, 'en', balanceFormat(amount, coin))).toBe(text);
});

test('adds no zeros to amounts below the smallest usual unit', () =>
  expect(formatNumber('0.00000049', 'en', { ...balanceFormat('0.00000049', 'BTC'), pad: true })).toBe(
    '0.00000049',
  ));

test.each([
  ['57', 2, '+57.00'],
  ['56.149', 2, '+56.14'],
  ['-3.2', 2, '-3.20'],
  ['0.001234', 2, '+0.001234'],
  ['0.5', 6, '+0.500000'],
  [undefined, 2, '--'],
])('formats a gain of %s with %d decimals as %s', (gain, decimals, text) => {
  expect(formatNumber(gain, 'en', gainFormat(gain, decimals))).toBe(text);
});
