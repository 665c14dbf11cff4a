/*
 * Checks that moved sums round down, fees round up, and gains read as on the bot's card.
 * `soundSum` has to clean calculated amounts before the directed rounding, or a tiny binary error
 * would shift the last displayed digit.
 */
import { expect, test } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { gain } from '@/bot/card/figureTexts';
import { readableFee, readableGain, readableSum } from './readableMoney';

test.each([
  // Nothing that has arrived reads higher than it is.
  ['1.405', 'USDT', '1.40 USDT'],
  [0.1 + 0.2, 'USDT', '0.30 USDT'],
  [0.7 - 0.6, 'USDT', '0.10 USDT'],
  ['0.000123456', 'USDT', '0.0001234 USDT'],
  ['0.123456789', 'BTC', '0.12345678 BTC'],
  ['NaN', 'USDT', '--'],
])('%s %s that was moved reads %s', (amount, coin, text) => {
  expect(readableSum($num, amount, coin)).toBe(text);
});

test.each([
  ['12.341', 'USDT', '12.35 USDT'],
  [0.1 + 0.2, 'USDT', '0.30 USDT'],
  ['0.123456781', 'BTC', '0.12345679 BTC'],
])('a fee of %s %s reads %s, never less than was paid', (fee, coin, text) => {
  expect(readableFee($num, fee, coin)).toBe(text);
});

test.each([
  [8.6 - 0.3, 'USDT', '+8.30'],
  [12.349, 'USDT', '+12.34'],
  [-12.341, 'USDT', '-12.35'],
  [0.3 - 0.2 - 0.1, 'USDT', '0.00'],
  [0.123456789, 'BTC', '+0.12345678'],
])('a gain of %d %s reads %s, as on the card of its bot', (amount, coin, text) => {
  expect(readableGain($num, amount, coin)).toBe(text);
  expect(gain('', amount, coin).value).toBe(text);
});

// With two decimals, 0.000123456 would read 0.00, so four significant digits are kept.
test('a small gain keeps the digits that tell it from nothing', () => {
  expect(readableGain($num, 0.7 - 0.6, 'USDT')).toBe('+0.10');
  expect(readableGain($num, 0.000123456, 'USDT')).toBe('+0.0001234');
});
