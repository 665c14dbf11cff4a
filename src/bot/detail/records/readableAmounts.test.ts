/*
 * Checks the rounding of the texts for transferred amounts, fees and profits. Each formatter first
 * removes floating-point errors with `roundedSum` and then rounds in its own direction, so several
 * rows use calculated inputs that would be off by a cent without the first step.
 */
import { expect, test } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { profitFigure } from '@/bot/card/figureTexts';
import { readableAmount, readableFee, readableProfit } from './readableAmounts';

// 0.7 - 0.6 gives 0.09999999999999998, which rounded down directly would read 0.09.
test.each([
  // Received amounts are rounded down.
  ['1.405', 'USDT', '1.40 USDT'],
  [0.1 + 0.2, 'USDT', '0.30 USDT'],
  [0.7 - 0.6, 'USDT', '0.10 USDT'],
  ['0.000123456', 'USDT', '0.0001234 USDT'],
  ['0.123456789', 'BTC', '0.12345678 BTC'],
  ['NaN', 'USDT', '--'],
])('shows a transferred amount of %s %s as %s', (amount, coin, text) => {
  expect(readableAmount($num, amount, coin)).toBe(text);
});

// 0.1 + 0.2 gives 0.30000000000000004, which rounded up directly would read 0.31.
test.each([
  ['12.341', 'USDT', '12.35 USDT'],
  [0.1 + 0.2, 'USDT', '0.30 USDT'],
  ['0.123456781', 'BTC', '0.12345679 BTC'],
])('rounds a fee of %s %s up to %s', (fee, coin, text) => {
  expect(readableFee($num, fee, coin)).toBe(text);
});

test.each([
  // Profits and losses are rounded down: a loss of 12.341 becomes 12.35.
  [8.6 - 0.3, 'USDT', '+8.30'],
  [12.349, 'USDT', '+12.34'],
  [-12.341, 'USDT', '-12.35'],
  [0.3 - 0.2 - 0.1, 'USDT', '0.00'],
  [0.123456789, 'BTC', '+0.12345678'],
])('shows a profit of %d %s as %s, like the card of its bot', (amount, coin, text) => {
  expect(readableProfit($num, amount, coin)).toBe(text);
  expect(profitFigure('', amount, coin).value).toBe(text);
});

// These amounts are not compared with the card, since small profits get more digits here.
test('corrects calculation errors of a profit, and shows a small one with more digits', () => {
  expect(readableProfit($num, 0.7 - 0.6, 'USDT')).toBe('+0.10');
  expect(readableProfit($num, 0.000123456, 'USDT')).toBe('+0.0001234');
});
